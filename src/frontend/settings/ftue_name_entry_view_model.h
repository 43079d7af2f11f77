#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class ConfigurableButton;
class GameStateRepository;
class InputField;
struct PlayerProfile;

// Asks a new player for a name, and goes on once he has one.
class FTUENameEntryViewModel final : public Component {
 public:
  static void Describe(Fields<FTUENameEntryViewModel>& fields);

 private:
  void OnEnable() override;
  void Follow(const PlayerProfile& profile);
  void GoOn();

  Need<GameStateRepository> repository_{this};
  Ref<InputField> player_name_input_field_;
  Ref<ConfigurableButton> onwards_button_;
  bool has_name_ = false;
};

}  // namespace OrvikGames::Tamsic
