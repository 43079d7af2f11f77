#pragma once

#include <algorithm>
#include <chrono>
#include <cstdint>
#include <limits>

#include "engine/time/time.h"

// Unix time in 32 bits, as the settings file and the backend have it.
namespace OrvikGames::Tamsic::DateUtility {

constexpr Instant FromEpochTime(int seconds) {
  return Instant::FromUnixSeconds(seconds);
}

// Fractions are cut off. What does not fit becomes the least or the greatest number.
constexpr int ToEpochTime(Instant instant) {
  const auto seconds = std::chrono::duration_cast<std::chrono::seconds>(instant - FromEpochTime(0)).count();
  return static_cast<int>(
      std::clamp<std::int64_t>(seconds, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

}  // namespace OrvikGames::Tamsic::DateUtility
