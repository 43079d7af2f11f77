#pragma once

#include <chrono>
#include <stdexcept>
#include <thread>

#include "app/game.h"
#include "engine/scene/scenes.h"

namespace OrvikGames::Tamsic {

// The game where nobody is there: it asks nobody who plays, and nothing opens by itself over its screens.
inline GameDefinition QuietGame() {
  constexpr const char* quiet =
      R"({"inAppMessages": {"isEnabled": false}, "ftueConfig": {"warlordPopupsEnabled": false}})";
  return TamsicGame({.config_overrides = {{quiet}}, .is_unattended = true});
}

// Runs frames until something has come on which other threads work. If it never does, the benchmark says so.
template <class Frame, class Condition>
void RunUntil(Frame run_frame, Condition has_come) {
  const auto deadline = std::chrono::steady_clock::now() + 3min;
  for (; !has_come(); std::this_thread::sleep_for(1ms)) {
    if (std::chrono::steady_clock::now() > deadline) throw std::runtime_error("What is to be measured has not come.");
    run_frame();
  }
}

// The menu stands alone.
inline bool HasMenu(const Scenes& scenes) {
  return scenes.Find("GameMain") && !scenes.Find("GameInit");
}

}  // namespace OrvikGames::Tamsic
