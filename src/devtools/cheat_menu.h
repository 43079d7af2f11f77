#pragma once

#include <string>
#include <vector>

#include "engine/devgui/dev_gui.h"
#include "engine/scene/component.h"
#include "ui/dialogs/i_back_button_service.h"

namespace OrvikGames::Tamsic {

class ICheatAction;

// All cheats of the game, in groups that unfold. It is open while it is enabled, and covers the game.
class CheatMenu final : public Component, public IDevPanel, public IBackButtonHandler {
 public:
  void OnGui(DevGui& gui) override;
  DevPanelSize PanelSize() const override { return DevPanelSize::Screen; }
  HandleBackButtonResult HandleBackButtonPressed() override;

 private:
  struct MenuCheat {
    Shared<ICheatAction> action;
    // Why it cannot be used now, or what the last press has led to.
    std::string problem;
    bool is_failing = false;
  };
  struct Group {
    std::string name;
    std::vector<MenuCheat> cheats;
    bool is_visible = false;
  };

  void OnEnable() override;
  void OnDisable() override;
  Group& GroupNamed(const std::string& name);
  void Render(MenuCheat& cheat, DevGui& gui);

  Need<Input> input_{this};
  Need<IBackButtonService> back_button_service_{this};

  std::vector<Group> groups_;
  std::string group_filter_;
  bool is_pressed_ = false, has_press_ended_ = false;
};

}  // namespace OrvikGames::Tamsic
