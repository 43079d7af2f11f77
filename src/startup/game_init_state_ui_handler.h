#pragma once

#include "foundation/scenes/scene_init_manager.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IDevice;
class IGameInitialiser;
class LocalisedText;

// Tells the player how far the start has come, and which versions meet in it.
class GameInitStateUiHandler final : public Component, public IPreActivationBehaviour {
 public:
  static void Describe(Fields<GameInitStateUiHandler>& fields);

  Routine PreActivation() override;

 private:
  void ShowStatus();
  void ShowVersions();

  Need<IGameInitialiser> initialiser_{this};
  Need<GameStateRepository> repository_{this};
  Need<const IDevice> device_{this};

  Ref<LocalisedText> status_text_, version_text_;
};

}  // namespace OrvikGames::Tamsic
