/*
 * Keeps at most one tooltip and publishes its model to whoever draws it. ShowTooltip ends the
 * former one, then follows the target's area on the screen frame by frame. The handle, the
 * lifespan and the model's on_closed all lead to the same end, which drops the subscriptions in
 * showing_ and publishes null.
 */
#include "tooltip_service.h"

#include <algorithm>
#include <vector>

#include "engine/geometry/ray.h"
#include "engine/loop/main_loop.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "engine/space/mesh_renderer.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvases.h"

namespace OrvikGames::Tamsic {

TooltipHandle TooltipService::ShowTooltip(TooltipConfig config) {
  ClearCurrentTooltip();
  const TooltipHandle handle(std::make_shared<TooltipHandle::End>());
  const auto clear = [handle] { handle.Clear(); };
  const auto model =
      std::make_shared<Tamsic::TooltipModel>(Tamsic::TooltipModel{.config = std::move(config), .on_closed = clear});

  const auto hide = [this] {
    showing_.Clear();
    model_.OnNext(nullptr);
  };
  const auto publish = [this, model](const std::optional<Rect>& area) {
    model->target_rect = area;
    model_.OnNext(model);
  };
  const auto find = [this, target = model->config.target](Unit) { return AreaOf(target); };
  showing_.Add(handle.Cleared().Subscribe(hide));
  if (model->config.lifespan) showing_.Add(Timer(*model->config.lifespan).Subscribe(clear));
  // StartWith makes the first search happen at once, so the model is out before the handle is
  // returned. Distinct holds back an unchanged area, so a target at rest does not publish in each
  // frame; having no area is a value too, and a tooltip without a target is still published.
  showing_.Add((EveryFrame(FramePhase::LateUpdate) | StartWith(Unit()) | Map(find) | Distinct()).Subscribe(publish));
  return handle;
}

// Whoever hears of its end may have the next one at hand.
void TooltipService::ClearCurrentTooltip() {
  while (const auto former = model_.Value()) former->on_closed();
}

std::optional<Rect> TooltipService::AreaOf(const Ref<SceneObject>& target) const {
  if (!target || !target->IsActiveInHierarchy()) return std::nullopt;
  const Canvas* const canvas = target->FindAbove<Canvas>();
  const Camera* const camera = canvases_->WorldCamera();
  if (!canvas && !camera) return std::nullopt;
  // A target under a canvas is seen as that canvas shows it; any other needs the world camera.
  const Projection view = canvas ? canvas->ProjectionAt(*target) : camera->GetProjection();

  const MeshRenderer* const mesh = target->GetComponent<MeshRenderer>();
  const Rect& rect = target->GetRect();
  const Cuboid flat = Cuboid::Between(Vec3(rect.min), Vec3(rect.Max())).Through(target->ToWorld());
  std::vector<Vec2> corners;
  // Turning and perspective can make any corner the outermost one, so all are projected. If x runs
  // from 100 to 180 and y from 40 to 90, those are the edges of the area. One corner that cannot
  // be projected leaves the target without an area.
  for (const Vec3 corner : (mesh ? mesh->Bounds() : flat).Corners()) {
    const std::optional<Vec2> seen = view.ToScreen(corner);
    if (!seen) return std::nullopt;
    corners.push_back(*seen);
  }
  const auto [left, right] = std::ranges::minmax(corners, {}, &Vec2::x);
  const auto [low, high] = std::ranges::minmax(corners, {}, &Vec2::y);
  return Rect::Between({left.x, low.y}, {right.x, high.y});
}

}  // namespace OrvikGames::Tamsic
