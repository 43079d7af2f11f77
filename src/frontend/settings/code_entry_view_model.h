#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class ITamsicApi;
class InputField;
class RequestButton;

// Where the player redeems a code. What it brings arrives as an event of the profile.
class CodeEntryViewModel final : public Component {
 public:
  static void Describe(Fields<CodeEntryViewModel>& fields);

 private:
  void OnEnable() override;
  void OnStart() override;
  void Redeem();

  Need<ITamsicApi> tamsic_api_{this};
  Need<GameStateRepository> repository_{this};
  Ref<InputField> code_input_field_;
  Ref<RequestButton> onwards_button_;
};

}  // namespace OrvikGames::Tamsic
