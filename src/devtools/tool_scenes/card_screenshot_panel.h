#pragma once

#include <string>

#include "engine/devgui/dev_choice.h"
#include "engine/devgui/dev_gui.h"
#include "engine/scene/component_type.h"
#include "game/cards/character_model.h"

namespace OrvikGames::Tamsic {

class CardScreenshotTool;
class IGameStateService;

// The controls of the tool beside it.
class CardScreenshotPanel final : public Component, public IDevPanel {
 public:
  static void Declare(ComponentRules& rules);

 private:
  void OnGui(DevGui& gui) override;
  void ShowCard(DevGui& gui, CardScreenshotTool& tool, const CharacterModels& cards);
  void ShowRun(DevGui& gui, CardScreenshotTool& tool);

  Need<IGameStateService> game_state_{this};
  DevChoice card_;
  // It can also be typed in.
  std::string id_;
};

}  // namespace OrvikGames::Tamsic
