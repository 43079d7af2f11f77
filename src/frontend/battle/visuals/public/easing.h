#pragma once

namespace OrvikGames::Tamsic {

// For a share of the time, how much of the way has been gone by what arrives slowly.
constexpr float EaseOutCubic(float share) {
  const float left = 1 - share;
  return 1 - left * left * left;
}

}  // namespace OrvikGames::Tamsic
