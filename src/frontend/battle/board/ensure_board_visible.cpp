/*
 * Draws its object back from its starting place until the board points lie in the screen's safe
 * area, on start and whenever the screen differs from the last one seen. The camera must move with
 * this object for the steps to count.
 */
#include "frontend/battle/board/ensure_board_visible.h"

#include <algorithm>

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void EnsureBoardVisible::Describe(Fields<EnsureBoardVisible>& fields) {
  using Self = EnsureBoardVisible;
  fields("mainCamera", &Self::main_camera_)("boardPoints", &Self::board_points_);
}

void EnsureBoardVisible::OnStart() {
  camera_start_pos_ = Object().WorldPosition();
  last_screen_ = *screen_;
  EnsurePointsVisible();
}

void EnsureBoardVisible::OnUpdate() {
  if (last_screen_ == *screen_) return;
  last_screen_ = *screen_;
  EnsurePointsVisible();
}

void EnsureBoardVisible::EnsurePointsVisible() {
  constexpr int most_steps = 100;  // enough for a window that is twenty times as high as it is wide
  const Rect safe_area = screen_->SafeArea();
  if (!main_camera_ || safe_area.size.x <= 0 || safe_area.size.y <= 0) return;
  const Vec3 forward = Matrix::Of(main_camera_->Standpoint()).z;
  // Each fit begins at the starting place, so the view can also come closer again when the screen
  // allows it.
  Object().SetWorldPosition(camera_start_pos_);
  for (int step = 0; step < most_steps && !ArePointsVisible(); ++step) {
    Object().SetWorldPosition(Object().WorldPosition() - forward);
  }
}

bool EnsureBoardVisible::ArePointsVisible() const {
  return std::ranges::all_of(board_points_, [&](const Ref<SceneObject>& point) {
    // An empty reference must not hold up the fit; a point without a screen position does count as
    // out of view.
    if (!point) return true;
    const auto seen = main_camera_->WorldToScreen(point->WorldPosition());
    return seen && screen_->SafeArea().Contains(*seen);
  });
}

}  // namespace OrvikGames::Tamsic
