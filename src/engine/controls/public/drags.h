#pragma once

#include <optional>

#include "engine/input/pointer.h"
#include "engine/layout/layout_element.h"

namespace OrvikGames::Tamsic {

// The point in the plane of an object, in its own space, that is seen there on the screen.
std::optional<Vec2> PointOn(const SceneObject& object, Vec2 screen);

// The axis along which it mostly goes.
Axis MainAxis(Vec2 movement);

// Hands an event to the objects above the one of this component, as if it had not been there.
void PassOn(const Component& component, const PointerEvent& event);

}  // namespace OrvikGames::Tamsic
