#pragma once

#include "engine/devgui/dev_gui.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class IGameStateService;

// The controls of the tool beside it.
class CardScreenshotPanel final : public Component, public IDevPanel {
 public:
  static void Declare(ComponentRules& rules);

 private:
  void OnGui(DevGui& gui) override;
  void ShowSettings(DevGui& gui);

  Need<IGameStateService> game_state_{this};
  std::size_t card_ = 0, preview_type_ = 0, status_type_ = 0;
};

}  // namespace OrvikGames::Tamsic
