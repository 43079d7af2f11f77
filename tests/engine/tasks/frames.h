#pragma once

#include <chrono>
#include <thread>

#include <gtest/gtest.h>

#include "engine/loop/main_loop.h"

namespace OrvikGames::Tamsic {

// Runs frames until other threads have done their part.
template <class Condition>
void RunFramesUntil(MainLoop& loop, Condition condition) {
  const auto give_up = std::chrono::steady_clock::now() + 60s;
  while (!condition()) {
    if (std::chrono::steady_clock::now() > give_up) FAIL() << "Waited for too long.";
    loop.RunFrame();
    std::this_thread::yield();
  }
}

}  // namespace OrvikGames::Tamsic
