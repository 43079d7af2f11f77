#pragma once

#include <chrono>
#include <thread>

#include "engine/loop/main_loop.h"

namespace OrvikGames::Tamsic {

// Runs frames until other threads have done their part. Returns false if that takes longer than anything should.
template <class Condition>
[[nodiscard]] bool RunFramesUntil(MainLoop& loop, Condition condition) {
  const auto deadline = std::chrono::steady_clock::now() + 60s;
  while (!condition()) {
    if (std::chrono::steady_clock::now() > deadline) return false;
    loop.RunFrame();
    std::this_thread::sleep_for(100us);
  }
  return true;
}

}  // namespace OrvikGames::Tamsic
