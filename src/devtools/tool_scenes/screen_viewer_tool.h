#pragma once

#include "engine/devgui/dev_choice.h"
#include "engine/devgui/dev_gui.h"
#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class IAssetDownloadService;
class IGameConfig;
class IGameLogger;
class IGameStateService;

// Prepares a scene in which single screens are looked at, outside the game.
class ScreenViewerTool final : public Component {
 private:
  void OnStart() override;

  Need<IAssetDownloadService> assets_{this};
  Need<IGameConfig> game_config_{this};
  Need<IGameLogger> logger_{this};
};

// Has the screens below it show something by themselves.
class ScreenStackSimulator final : public Component {
 private:
  void OnStart() override;
  Routine ConfigureScreens();
};

// Chooses which of the objects below it is seen.
class ScreenViewerPanel final : public Component, public IDevPanel {
 private:
  void OnGui(DevGui& gui) override;

  Need<IGameStateService> game_state_{this};
  DevChoice screen_;
};

}  // namespace OrvikGames::Tamsic
