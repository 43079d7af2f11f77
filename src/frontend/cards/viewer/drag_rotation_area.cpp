/*
 * Adds up the sideways movement of a drag within a frame, makes a speed of it, and reports a turn
 * once that speed would carry the swing past flip_angle_.
 */
#include "drag_rotation_area.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/screen.h"
#include "engine/loop/clock.h"
#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void DragRotationArea::Describe(Fields<DragRotationArea>& fields) {
  using Area = DragRotationArea;
  fields("dragRotateSpeedModifier", &Area::drag_rotate_speed_modifier_)("dragMaxSpeed", &Area::drag_max_speed_);
  fields("dragDeceleration", &Area::drag_deceleration_)("flipAngle", &Area::flip_angle_);
}

bool DragRotationArea::Handles(PointerEvent::Kind kind) const {
  using enum PointerEvent::Kind;
  return kind == BeginDrag || kind == Drag || kind == EndDrag;
}

void DragRotationArea::OnPointer(const PointerEvent& event) {
  if (event.kind == PointerEvent::Kind::Drag) {
    if (dragging_) CalculateSpin(event);
  } else {
    // EndDrag lands here too and disarms it.
    dragging_ = event.kind == PointerEvent::Kind::BeginDrag;
  }
}

float DragRotationArea::DragSpeed(const PointerEvent& event) {
  // The exchange stores the new frame and gives back the old one, so the sum starts again only at
  // the first event of a frame: movements of 3 and 4 in one frame count as 7.
  if (std::exchange(frame_, clock_->FrameCount()) != clock_->FrameCount()) moved_ = 0;
  moved_ += event.movement.x;
  const auto seconds = static_cast<float>(clock_->FrameSeconds(ClockKind::Real));
  // Spares the division for a frame without length, and turns away NaN as well.
  if (!(seconds > 0)) return 0;
  const float speed = drag_rotate_speed_modifier_ * moved_ / screen_->size.x / seconds;
  return std::clamp(speed, -drag_max_speed_, drag_max_speed_);
}

void DragRotationArea::CalculateSpin(const PointerEvent& event) {
  const float speed = DragSpeed(event);
  // The way to a stop is speed² / (2 * deceleration). With the defaults, 180 gives 32400 / 720 =
  // 45, which is not yet more than the angle.
  if (!(speed * speed / (2 * drag_deceleration_) > flip_angle_)) return;
  // The rest of this drag is ignored until the next BeginDrag.
  dragging_ = false;
  if (on_do_rotate_) on_do_rotate_(speed > 0 ? DragDirection::Right : DragDirection::Left);
}

}  // namespace OrvikGames::Tamsic
