#pragma once

#include <limits>

#include "engine/geometry/vectors.h"

namespace OrvikGames::Tamsic {

// One step of a spring that goes to `to` as fast as it can without passing it, however the target moves meanwhile. The
// velocity, per second, is the spring's memory between the steps. It gets there in about `smoothing_seconds`, if the
// greatest speed allows.
float DampedStep(float from, float to, float& velocity, float smoothing_seconds, float seconds,
                 float greatest_speed = std::numeric_limits<float>::infinity());
Vec2 DampedStep(Vec2 from, Vec2 to, Vec2& velocity, float smoothing_seconds, float seconds,
                float greatest_speed = std::numeric_limits<float>::infinity());

}  // namespace OrvikGames::Tamsic
