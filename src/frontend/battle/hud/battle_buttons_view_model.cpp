#include "frontend/battle/hud/battle_buttons_view_model.h"

#include <algorithm>

#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void BattleButtonsViewModel::Describe(Fields<BattleButtonsViewModel>& fields) {
  using Self = BattleButtonsViewModel;
  fields("meleeAttackButton", &Self::melee_attack_button_)("rangedAttackButton", &Self::ranged_attack_button_);
  fields("psychicAttackButton", &Self::psychic_attack_button_)("surrenderButton", &Self::surrender_button_);
}

void BattleButtonsViewModel::Activate() {
  active_ = true;
  ResetAllAttackButtons();
}

void BattleButtonsViewModel::Deactivate() {
  if (!std::exchange(active_, false)) return;
  ResetAllAttackButtons();
  SetAttackButtonsInteractable({});
  SetAllButtonsActive(false);
}

void BattleButtonsViewModel::ResetAllAttackButtons() {}

void BattleButtonsViewModel::SetAttackButtonsInteractable(const std::vector<AttackType>& attack_types) {
  const auto is_in = [&](AttackType type) { return std::ranges::count(attack_types, type) > 0; };
  melee_attack_button_->SetInteractable(is_in(AttackType::Melee));
  ranged_attack_button_->SetInteractable(is_in(AttackType::Ranged));
  psychic_attack_button_->SetInteractable(is_in(AttackType::Psychic));
}

void BattleButtonsViewModel::SetAllButtonsActive(bool active) {
  for (const Ref<Button>& button :
       {melee_attack_button_, ranged_attack_button_, psychic_attack_button_, surrender_button_}) {
    if (button) button->Object().SetActive(active);
  }
}

void BattleButtonsViewModel::EnableSurrenderButton(bool enabled) {
  if (!surrender_button_) return;
  surrender_button_->Object().SetActive(enabled);
  surrender_button_->SetInteractable(enabled);
}

void BattleButtonsViewModel::SetAttackButtonActive(AttackType attack_type, bool enabled) {
  if (!allow_pulsing_) return;
  const Ref<Button>& button = attack_type == AttackType::Psychic  ? psychic_attack_button_
                              : attack_type == AttackType::Ranged ? ranged_attack_button_
                                                                  : melee_attack_button_;
  button->SetInteractable(enabled);
}

void BattleButtonsViewModel::HighlightAttackButton(AttackType /*attack_type*/) {}

}  // namespace OrvikGames::Tamsic
