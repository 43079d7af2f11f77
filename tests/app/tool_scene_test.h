#pragma once

#include "app/command_line.h"
#include "engine/devgui/dev_gui.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {

// The scenes that the option "scene" opens, and their panels.
class ToolSceneTest : public GameTest {
 protected:
  void LaunchInto(std::string_view scene) {
    const std::string_view arguments[] = {"--scene", scene};
    Launch(CommandLine::Parse(arguments).game);
  }
  // Until the panel has such a control.
  void AwaitControl(std::string_view label) {
    client_->StepUntil([&] { return client_->Get<DevGui>().Find(label).has_value(); });
    client_->Step(2);
  }
  void Press(std::string_view label) {
    client_->ClickAt(client_->Get<DevGui>().Find(label).value().Centre());
    client_->Step(2);
  }
};

}  // namespace OrvikGames::Tamsic
