#include "engine/ui/canvases.h"

#include <algorithm>

#include "engine/input/input.h"
#include "engine/loop/main_loop.h"
#include "engine/scene/stage.h"
#include "engine/ui/button.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/localise.h"
#include "engine/ui/mesh_renderer.h"
#include "engine/ui/text.h"

namespace OrvikGames::Tamsic {

// What an object takes from those above it.
struct Canvases::Inherited {
  const Projection* view = nullptr;  // none outside a canvas
  float alpha = 1;
  std::optional<Colour> text_colour;
  bool takes_pointer = true;
  int order = 0;
};

void Canvases::AddComponents(ComponentTypes& types) {
  types.Add<AspectRatioFitter, Button, ButtonLook, Camera, Canvas, CanvasGroup, Image, Localise, MeshRenderer, RawImage,
            Text>();
}

Canvases::Canvases(MainLoop& loop, Stage& stage, Input& input, const Screen& screen) : stage_(stage), screen_(screen) {
  subscriptions_.Add(loop.On(FramePhase::Layout, [this] {
    LayOut();
    // Layout may have shown something, and nothing is drawn before its start.
    stage_.RunStarts();
    LayOut();
  }));
  subscriptions_.Add(input.AddHitTester(0, [this](Vec2 position) { return HitAt(position); }));
}

void Canvases::LayOut() {
  if (std::exchange(laid_out_screen_, screen_) != screen_) stage_.MarkChanged();
  if (laid_out_revision_ == stage_.Revision()) return;
  for (ILayoutController* const controller : stage_.FindAll<ILayoutController>()) {
    Log::Guard([&] { controller->LayOut(); });
  }
  laid_out_revision_ = stage_.Revision();
}

const std::vector<Canvases::Shown>& Canvases::Collect() {
  shown_.clear();
  for (const SceneObject* const top : stage_.Tops()) Collect(*top, {});
  if (!std::ranges::is_sorted(shown_, {}, &Shown::order)) std::ranges::stable_sort(shown_, {}, &Shown::order);
  return shown_;
}

void Canvases::Collect(const SceneObject& object, Inherited inherited) {
  if (!object.IsActiveInHierarchy()) return;
  std::optional<Projection> own_view;
  if (const Canvas* const canvas = object.GetComponent<Canvas>()) {
    const Camera* const camera = canvas->GetCamera();
    if (!canvas->IsEnabled() || (camera && !camera->IsActiveAndEnabled())) return;
    if (!inherited.view) inherited.view = &own_view.emplace(canvas->GetProjection());
    inherited.order = canvas->SortingOrder().value_or(inherited.order);
  }
  if (const CanvasGroup* const group = object.GetComponent<CanvasGroup>(); group && group->IsEnabled()) {
    inherited.alpha *= std::clamp(group->Alpha(), 0.f, 1.f);
    inherited.takes_pointer &= group->TakesPointer();
    if (group->TextColour()) inherited.text_colour = group->TextColour();
  }
  if (Graphic* const graphic = object.GetComponent<Graphic>(); inherited.view && graphic && graphic->IsEnabled()) {
    const bool takes_pointer = inherited.takes_pointer && graphic->TakesPointer();
    Colour colour = graphic->GetColour();
    if (inherited.text_colour && graphic->As<Text>()) colour = inherited.text_colour->WithAlpha(colour.alpha);
    colour.alpha *= inherited.alpha;
    shown_.push_back({graphic, *inherited.view * object.ToWorld(), colour, takes_pointer, inherited.order});
  }
  for (const SceneObject* const child : object.Children()) Collect(*child, inherited);
}

SceneObject* Canvases::HitAt(Vec2 position) {
  Collect();
  for (auto shown = shown_.rbegin(); shown != shown_.rend(); ++shown) {
    const auto point = shown->takes_pointer ? shown->projection.ToPlane(position) : std::nullopt;
    if (point && shown->graphic->Object().GetRect().Contains(*point)) return &shown->graphic->Object();
  }
  return nullptr;
}

bool Canvases::HasChangedSinceDrawn() const {
  return drawn_revision_ != stage_.Revision() || drawn_destroyed_count_ != Texture::DestroyedCount();
}

void Canvases::Draw(Painter& painter) {
  drawn_revision_ = stage_.Revision();
  drawn_destroyed_count_ = Texture::DestroyedCount();
  for (const Shown& shown : Collect()) {
    if (!(shown.colour.alpha > 0)) continue;
    painter.SetProjection(shown.projection);
    Log::Guard([&] { shown.graphic->Draw(painter, shown.colour); });
  }
}

}  // namespace OrvikGames::Tamsic
