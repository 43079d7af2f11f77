/*
 * Helpers for controls that deal with drags: they find a screen point on an object, tell the axis
 * of a movement and send events further up.
 */
#include "engine/controls/drags.h"

#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"

namespace OrvikGames::Tamsic {

std::optional<Vec2> PointOn(const SceneObject& object, Vec2 screen) {
  // Without a canvas above the object there is no way to convert, so the result is empty.
  const Canvas* const canvas = object.FindAbove<Canvas>();
  return canvas ? canvas->ScreenToLocal(object, screen) : std::nullopt;
}

Axis MainAxis(Vec2 movement) {
  return std::abs(movement.x) > std::abs(movement.y) ? Axis::Horizontal : Axis::Vertical;
}

void PassOn(const Component& component, const PointerEvent& event) {
  SendUpwards(component.Object().Parent(), event);
}

}  // namespace OrvikGames::Tamsic
