#pragma once

#include "foundation/scenes/scene_init_manager.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IDevice;
class IGameInitialiser;
class ILocalisationHelper;
class Text;

// Tells the player how far the start has come, and which versions meet in it.
class GameInitStateUiHandler final : public Component, public IPreActivationBehaviour {
 public:
  static void Describe(Fields<GameInitStateUiHandler>& fields);
  void Initialise(IGameInitialiser& initialiser, ILocalisationHelper& localisation, GameStateRepository& repository,
                  const IDevice& device);

  Routine PreActivation() override;

 private:
  void ShowStatus();
  void ShowVersions();

  IGameInitialiser* initialiser_ = nullptr;
  ILocalisationHelper* localisation_ = nullptr;
  GameStateRepository* repository_ = nullptr;
  std::string game_version_;

  Ref<Text> status_text_, version_text_;
};

}  // namespace OrvikGames::Tamsic
