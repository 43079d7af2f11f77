#pragma once

#include <cmath>

#include "engine/input/pointer.h"
#include "engine/layout/layout_element.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

// The axis along which it mostly goes.
inline Axis MainAxis(Vec2 movement) {
  return std::abs(movement.x) > std::abs(movement.y) ? Axis::Horizontal : Axis::Vertical;
}

// Hands an event to the objects above that of a component, as if the component had not been there.
inline void PassOn(const Component& component, const PointerEvent& event) {
  SendUpwards(component.Object().Parent(), event);
}

}  // namespace OrvikGames::Tamsic
