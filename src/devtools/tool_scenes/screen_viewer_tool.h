#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class IAssetDownloadService;
class IGameConfig;
class IGameLogger;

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
};

}  // namespace OrvikGames::Tamsic
