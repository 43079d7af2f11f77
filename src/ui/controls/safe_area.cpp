/*
 * Insets its object by the unsafe borders of the screen, again in each late update, so that
 * changed borders or scale are followed.
 */
#include "ui/controls/safe_area.h"

#include "engine/draw/screen.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"

namespace OrvikGames::Tamsic {

void SafeArea::OnLateUpdate() {
  const Borders& unsafe = screen_->unsafe;
  // At a scale factor of 3, a border of 90 becomes 30 canvas units.
  const float unit = 1 / Object().FindAbove<Canvas>()->ScaleFactor();
  Placement placement = Object().GetPlacement();
  placement.SetOffsets(Vec2{unsafe.left, unsafe.bottom} * unit, Vec2{unsafe.right, unsafe.top} * -unit);
  Object().SetPlacement(placement);
}

}  // namespace OrvikGames::Tamsic
