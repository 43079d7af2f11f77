#pragma once

#include "engine/scene/component_type.h"
#include "foundation/scenes/scene_init_manager.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IDialogService;
class IFrontendController;
class IGameConfig;

// Asks the player to rate the game, at most once in each visit to the menu: after so many ranks, and again after as
// many if he puts it off. It waits until nothing else moves or lies on the menu.
class RateAppController final : public Component, public IActivationBehaviour {
 public:
  void Activation() override;

 private:
  bool IsDue(int rate_rank, int rank) const;
  void ShowDialog() const;

  Need<GameStateRepository> repository_{this};
  Need<IFrontendController> frontend_controller_{this};
  Need<IDialogService> dialogs_{this};
  Need<IGameConfig> game_config_{this};
};

}  // namespace OrvikGames::Tamsic
