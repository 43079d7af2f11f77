/*
 * Links a text and two buttons of the scene to a BattleReconnectModel: the model's values go to
 * the controls, and clicks go back to its delegates.
 */
#pragma once

#include "battle/reconnect/battle_reconnect_model.h"
#include "foundation/views/view_model.h"

namespace OrvikGames::Tamsic {

class Button;
class LocalisedText;

class BattleReconnectViewModel final : public ViewModelOf<BattleReconnectModel> {
 public:
  static void Describe(Fields<BattleReconnectViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<LocalisedText> reconnect_text_;
  Ref<Button> reconnect_button_, dismiss_button_;
};

}  // namespace OrvikGames::Tamsic
