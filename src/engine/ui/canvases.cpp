/*
 * Gathers the visible graphics in drawing order and uses that one list both to draw and to find
 * what the pointer hits. Collect walks the stage from its tops downwards, giving every object a
 * copy of what those above it set, and fills shown_. Draw goes through the list forwards and HitAt
 * backwards, so what is drawn last is hit first. Before that, the layout phase fits the root
 * canvases to the screen and then runs the layouts, which need those sizes.
 */
#include "engine/ui/canvases.h"

#include <algorithm>

#include "engine/input/input.h"
#include "engine/layout/layouts.h"
#include "engine/loop/main_loop.h"
#include "engine/scene/stage.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/localise.h"
#include "engine/ui/quad_graphic.h"
#include "engine/ui/text.h"

namespace OrvikGames::Tamsic {

// What an object takes from those above it.
struct Canvases::Inherited {
  const Projection* view = nullptr;  // none where no camera looks
  const Camera* camera = nullptr;
  float alpha = 1;
  std::optional<Colour> text_colour;
  bool takes_pointer = true;
  bool is_in_canvas = false;
  // The camera's order, then the canvas's sorting order; the second counts only where the first is
  // equal.
  std::pair<int, int> order;
  std::optional<Rect> clip;
};

namespace {

// Rounding leaves so much, in pixels, of what lies just beside a mask.
constexpr float a_hair = 0.01f;

// What both leave; one without size if they do not meet.
Rect Common(const Rect& a, const std::optional<Rect>& b) {
  if (!b) return a;
  const Vec2 min = {std::max(a.min.x, b->min.x), std::max(a.min.y, b->min.y)};
  const Vec2 a_max = a.Max(), b_max = b->Max();
  // The upper end is not let below the lower one: spans 0 to 10 and 20 to 30 give 20 to 20, not a
  // negative size.
  return Rect::Between(min, {std::max(min.x, std::min(a_max.x, b_max.x)), std::max(min.y, std::min(a_max.y, b_max.y))});
}

// Nothing is left of one that lies behind the viewer.
Rect AreaOf(const SceneObject& object, const Projection& view) {
  const Projection projection = view * object.ToWorld();
  const Rect& rect = object.GetRect();
  const auto first = projection.ToScreen(Vec3(rect.min));
  if (!first) return {};
  Vec2 min = *first, max = *first;
  for (const Vec2 share : {Vec2{1, 0}, Vec2{1, 1}, Vec2{0, 1}}) {
    const auto corner = projection.ToScreen(Vec3(rect.At(share)));
    // One corner without a place on the screen is enough to empty the whole area, and with it what
    // is below the mask.
    if (!corner) return {};
    min = {std::min(min.x, corner->x), std::min(min.y, corner->y)};
    max = {std::max(max.x, corner->x), std::max(max.y, corner->y)};
  }
  return Rect::Between(min, max);
}

}  // namespace

void Canvases::AddComponents(ComponentTypes& types) {
  types.Add<Camera, Canvas, CanvasGroup, Image, Localise, Mask, QuadGraphic, RawImage, Text>();
}

Canvases::Canvases(MainLoop& loop, Stage& stage, Layouts& layouts, Input& input, const Screen& screen)
    : stage_(stage), layouts_(layouts), screen_(screen) {
  subscriptions_.Add(loop.On(FramePhase::Layout, [this] {
    layouts_.BeginFrame();
    LayOut();
    // Layout may have shown something, and nothing is drawn before its start.
    stage_.RunStarts();
    LayOut();
  }));
  subscriptions_.Add(input.AddHitTester(0, [this](Vec2 position) { return HitAt(position); }));
}

void Canvases::LayOut() {
  // Comes before the revision is compared, so that a new screen size leads to fitting even if
  // nothing on the stage has moved.
  if (std::exchange(fitted_screen_, screen_) != screen_) stage_.MarkChanged();
  // The revision is noted before fitting. If fitting itself moves it on, the next LayOut fits once
  // more.
  if (std::exchange(fitted_revision_, stage_.Revision()) != stage_.Revision()) {
    for (const SceneObject* const top : stage_.Tops()) FitCanvases(*top);
  }
  layouts_.Run();
}

// No canvas within another one covers the screen by itself.
void Canvases::FitCanvases(const SceneObject& object) {
  if (!object.IsActiveInHierarchy()) return;
  if (Canvas* const canvas = object.GetComponent<Canvas>()) return canvas->Fit();
  for (const SceneObject* const child : object.Children()) FitCanvases(*child);
}

Subscription Canvases::AddWorldCamera(Camera& camera) {
  world_cameras_.push_back(&camera);
  return Subscription([this, added = &camera] { std::erase(world_cameras_, added); });
}

// The list is filled anew on each call, so the reference must not be used across another Collect,
// HitAt or Draw.
const std::vector<Canvases::Shown>& Canvases::Collect() {
  shown_.clear();
  Inherited world;
  std::optional<Projection> view;
  // Without such a camera the view stays null: graphics outside of canvases are left out, but the
  // walk still goes on to find canvases further down.
  if (const Camera* const camera = WorldCamera()) {
    world.view = &view.emplace(camera->GetProjection());
    world.camera = camera;
    world.order.first = camera->Order();
  }
  for (const SceneObject* const top : stage_.Tops()) Collect(*top, world);
  // A stable sort keeps the order of the walk among equals, so later siblings stay on top. The
  // check spares a sorted list the work.
  if (!std::ranges::is_sorted(shown_, {}, &Shown::order)) std::ranges::stable_sort(shown_, {}, &Shown::order);
  return shown_;
}

// Inherited is taken by value, so what one branch changes does not reach its siblings.
void Canvases::Collect(const SceneObject& object, Inherited inherited) {
  if (!object.IsActiveInHierarchy() || object.IsOutOfSight()) return;
  // inherited.view may point at these, so they have to live until the children are collected. What
  // is put into shown_ holds a product of its own and no such pointer.
  std::optional<Projection> own_view, view_within;
  if (const Canvas* const canvas = object.GetComponent<Canvas>()) {
    const Camera* const camera = canvas->GetCamera();
    // No camera is fine for an overlay, but hides a canvas in the world.
    const bool is_seen = camera ? camera->IsActiveAndEnabled() : canvas->GetMode() != Canvas::Mode::World;
    if (!canvas->IsEnabled() || !is_seen) return;
    // The outermost canvas alone sets view, camera and the first part of the order. One within it
    // can change just the second part.
    if (!std::exchange(inherited.is_in_canvas, true)) {
      inherited.view = &own_view.emplace(canvas->GetProjection());
      inherited.camera = camera;
      inherited.order = {camera ? camera->Order() : 0, 0};
    }
    inherited.order.second = canvas->SortingOrder().value_or(inherited.order.second);
  }
  const CanvasGroup* const group = object.GetComponent<CanvasGroup>();
  if (group && group->IsEnabled()) {
    if (group->IsOneSided() && inherited.view && !(*inherited.view * object.ToWorld()).ShowsFront()) return;
    // Groups multiply: 0.5 within 0.5 leaves 0.25. A group that refuses the pointer cannot be
    // overruled further down, whereas the nearest text colour replaces those above.
    inherited.alpha *= std::clamp(group->Alpha(), 0.f, 1.f);
    inherited.takes_pointer &= group->TakesPointer();
    if (group->TextColour()) inherited.text_colour = group->TextColour();
  }
  if (const Mask* const mask = object.GetComponent<Mask>(); inherited.view && mask && mask->IsEnabled()) {
    // Set before the object's own graphic is collected, so a mask cuts that too. Nested masks can
    // only narrow the clip.
    inherited.clip = Common(AreaOf(object, *inherited.view), inherited.clip);
    // Written as a negation so that a size that is not a number ends the branch as well.
    if (!(inherited.clip->size.x > a_hair && inherited.clip->size.y > a_hair)) return;
  }
  if (Graphic* const graphic = object.GetComponent<Graphic>(); inherited.view && graphic && graphic->IsEnabled()) {
    const bool takes_pointer = inherited.takes_pointer && graphic->TakesPointer();
    Colour colour = graphic->TintedColour();
    // The text keeps its own alpha under the group's colour; the group's alpha is multiplied in
    // afterwards.
    if (inherited.text_colour && graphic->As<Text>()) colour = inherited.text_colour->WithAlpha(colour.alpha);
    colour.alpha *= inherited.alpha;
    shown_.push_back({graphic, inherited.camera, *inherited.view * object.ToWorld(), colour, takes_pointer,
                      inherited.order, inherited.clip});
  }
  // Follows the object's own graphic, since the perspective applies to the children.
  // Canvas::ProjectionAt has to agree with this, or points would be converted differently from
  // what is drawn.
  if (group && inherited.view) inherited.view = &view_within.emplace(group->ViewWithin(*inherited.view));
  if (group && group->IsEnabled() && group->SortsByDepth() && inherited.view) return CollectByDepth(object, inherited);
  for (const SceneObject* const child : object.Children()) Collect(*child, inherited);
}

void Canvases::CollectByDepth(const SceneObject& parent, const Inherited& inherited) {
  std::vector<std::pair<float, const SceneObject*>> children;
  for (const SceneObject* const child : parent.Children()) {
    // In a flat view whose group has a perspective of 1000, a child 200 deep gets 1.2 and one 100
    // in front 0.9, so the deeper one is drawn first. Equal depths keep the order of siblings.
    children.emplace_back(inherited.view->matrix.Point(child->WorldPosition()).z, child);
  }
  std::ranges::stable_sort(children, std::greater(), &decltype(children)::value_type::first);
  for (const auto& [depth, child] : children) Collect(*child, inherited);
}

bool Canvases::Shown::IsHitAt(Vec2 position) const {
  if (!takes_pointer || (clip && !clip->Contains(position))) return false;
  // Takes the position back onto the plane of the graphic, so that a turned or tilted one is hit
  // by its real outline and not by the upright box around it.
  const auto point = projection.ToPlane(position);
  return point && graphic->Object().GetRect().Contains(*point);
}

SceneObject* Canvases::HitAt(Vec2 position) {
  // Collected anew, so the hit reflects the stage as it is now and not as it was last drawn.
  Collect();
  for (auto shown = shown_.rbegin(); shown != shown_.rend(); ++shown) {
    if (shown->IsHitAt(position)) return &shown->graphic->Object();
  }
  return nullptr;
}

bool Canvases::HasChangedSinceDrawn() const {
  return drawn_revision_ != stage_.Revision() || drawn_destroyed_count_ != Texture::DestroyedCount();
}

void Canvases::Draw(Painter& painter) {
  // Both marks are taken before drawing, so a change made meanwhile still counts as not yet drawn.
  drawn_revision_ = stage_.Revision();
  drawn_destroyed_count_ = Texture::DestroyedCount();
  for (const Shown& shown : Collect()) Draw(painter, shown);
  // Otherwise the clip of the last graphic would also cut what the painter draws next.
  painter.SetClip(std::nullopt);
}

void Canvases::DrawCameras(Painter& painter) {
  for (const Shown& shown : Collect()) {
    // Overlays have no camera and are left out. The marks stay untouched, so this does not count
    // as having drawn the stage.
    if (shown.camera) Draw(painter, shown);
  }
  painter.SetClip(std::nullopt);
}

void Canvases::Draw(Painter& painter, const Shown& shown) {
  // Fully faded graphics are not drawn but can still be hit, as IsHitAt does not look at alpha.
  if (!(shown.colour.alpha > 0)) return;
  painter.SetClip(shown.clip);
  painter.SetProjection(shown.projection);
  Log::Guard([&] { shown.graphic->Draw(painter, shown.colour); });
}

}  // namespace OrvikGames::Tamsic
