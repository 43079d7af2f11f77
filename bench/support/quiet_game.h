#pragma once

#include <chrono>
#include <stdexcept>

#include "app/game.h"
#include "engine/scene/scenes.h"

namespace OrvikGames::Tamsic {

// The game where nobody is there: it asks nobody who plays, and nothing opens by itself over its screens.
inline GameDefinition QuietGame() {
  constexpr const char* quiet =
      R"({"inAppMessages": {"isEnabled": false}, "ftueConfig": {"warlordPopupsEnabled": false}})";
  return TamsicGame({.config_overrides = {{quiet}}, .is_unattended = true});
}

// Runs frames until the main menu stands alone. If it never came, a benchmark would wait without a word.
template <class Frame>
void WaitForMenu(const Scenes& scenes, Frame run_frame) {
  const auto deadline = std::chrono::steady_clock::now() + std::chrono::minutes(3);
  while (!scenes.Find("GameMain") || scenes.Find("GameInit")) {
    if (std::chrono::steady_clock::now() > deadline) throw std::runtime_error("The main menu has not opened.");
    run_frame();
  }
}

}  // namespace OrvikGames::Tamsic
