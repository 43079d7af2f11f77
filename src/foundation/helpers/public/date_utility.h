#pragma once

#include <chrono>

#include "engine/text/whole_numbers.h"
#include "engine/time/time.h"

// Unix time in 32 bits, as the settings file and the backend have it.
namespace OrvikGames::Tamsic::DateUtility {

constexpr Instant FromEpochTime(int seconds) {
  return Instant::FromUnixSeconds(seconds);
}

// Fractions are cut off. What does not fit becomes the least or the greatest number.
constexpr int ToEpochTime(Instant instant) {
  return NearestInt(std::chrono::duration_cast<std::chrono::seconds>(instant - FromEpochTime(0)).count());
}

}  // namespace OrvikGames::Tamsic::DateUtility
