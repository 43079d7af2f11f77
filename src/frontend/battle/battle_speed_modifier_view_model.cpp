/*
 * Keeps an index into the speed options in the game config and applies it to the clock and the
 * button's picture. Enabling applies the stored index; a press moves it on, stores it and applies
 * it in the same way.
 */
#include "battle_speed_modifier_view_model.h"

#include "engine/controls/button.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/ui/image.h"
#include "foundation/types/element_at.h"
#include "game/settings/i_game_config.h"

namespace OrvikGames::Tamsic {

void BattleSpeedModifierViewModel::SpeedOption::Describe(Fields<SpeedOption>& fields) {
  fields("speed", &SpeedOption::speed)("sprite", &SpeedOption::sprite);
}

void BattleSpeedModifierViewModel::Describe(Fields<BattleSpeedModifierViewModel>& fields) {
  using Self = BattleSpeedModifierViewModel;
  fields("speedOptions", &Self::speed_options_)("displayImage", &Self::display_image_);
  fields("speedModifierButton", &Self::speed_modifier_button_);
}

void BattleSpeedModifierViewModel::OnEnable() {
  SetGameSpeed(game_config_->Current().game_speed_modifier_index);
  speed_modifier_button_->Clicked().Subscribe([this] { IncrementSpeedIndex(); }).AddTo(EnablePeriod());
}

// An index that there is no longer leaves the speed as it is.
void BattleSpeedModifierViewModel::SetGameSpeed(int index) {
  const SpeedOption* const option = At(speed_options_, index);
  if (!option) return;
  display_image_->SetSprite(option->sprite);
  clock_->SetScale(option->speed);
}

void BattleSpeedModifierViewModel::IncrementSpeedIndex() {
  const int next = game_config_->Current().game_speed_modifier_index + 1;
  // Past the last option it starts over: with three options, index 2 leads to 3, which does not
  // exist, and so to 0. A stored index that is too high, such as 7, comes back to 0 in the same
  // way.
  const int index = At(speed_options_, next) ? next : 0;
  game_config_->Change().game_speed_modifier_index = index;
  SetGameSpeed(index);
}

}  // namespace OrvikGames::Tamsic
