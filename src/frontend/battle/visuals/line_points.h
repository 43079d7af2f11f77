#pragma once

#include <vector>

#include "engine/geometry/vectors.h"

namespace OrvikGames::Tamsic {

class Random;
struct LineEffectDefinition;

float DrawFrom(Vec2 range, Random& random);

// The way of a line, which waves and bends as it is told to. `is_right` says on which half of the screen it lies.
std::vector<Vec3> LinePoints(const LineEffectDefinition& line, Vec3 start, Vec3 end, bool is_right, Random& random);

}  // namespace OrvikGames::Tamsic
