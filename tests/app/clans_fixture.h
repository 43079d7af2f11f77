/*
 * Brings a launched game to the clans' tab and gives tests a way to switch tabs and to wait for a
 * control. Enter has to run first, because the other two act on the menu it opens.
 */
#pragma once

#include "game_fixture.h"

namespace OrvikGames::Tamsic {

// Begins on the clans' page of the menu.
class ClansWalkTest : public GameTest {
 protected:
  void Enter(const std::string& player) {
    LaunchIntoMenu({.config_overrides = {{R"({"frontend":{"isFocusStoreEnabled":false}})"}}, .player = player});
    client_->SetWindowSize({540, 1080});
    client_->StepFor(2s);
    DeclineOffer();
    TurnToScreen("MainGuildControl");
  }
  void TurnToScreen(const std::string& screen) {
    client_->Click("tabs/" + screen);
    client_->StepFor(1s);
  }
  void Await(const std::string& control) {
    client_->StepUntil([&] { return client_->IsShown(control); });
    client_->StepFor(500ms);
  }
};

}  // namespace OrvikGames::Tamsic
