/*
 * Controls the attack buttons with their boost bars and effects, and the surrender button.
 * Attacks() gathers the separate fields into one row for each attack type, over which the other
 * methods loop or in which they look up a type. Activate only clears old selections and effects;
 * showing the buttons and opening them for input are separate calls. Deactivate undoes all of
 * that.
 */
#include "frontend/battle/hud/battle_buttons_view_model.h"

#include <algorithm>
#include <stdexcept>

#include "engine/scene/scene_object.h"
#include "frontend/battle/hud/attack_type_filter_service.h"
#include "ui/controls/configurable_button.h"

namespace OrvikGames::Tamsic {
namespace {

// A button that is not set is passed over.
void SetButtonActive(const Ref<Button>& button, bool active) {
  if (button) button->Object().SetActive(active);
}

}  // namespace

void BattleButtonsViewModel::Describe(Fields<BattleButtonsViewModel>& fields) {
  using Self = BattleButtonsViewModel;
  fields("meleeAttackButton", &Self::melee_attack_button_)("rangedAttackButton", &Self::ranged_attack_button_);
  fields("psychicAttackButton", &Self::psychic_attack_button_)("surrenderButton", &Self::surrender_button_);
  fields("meleeBoostBar", &Self::melee_boost_bar_)("rangedBoostBar", &Self::ranged_boost_bar_);
  fields("psychicBoostBar", &Self::psychic_boost_bar_);
  fields("meleeAvailableEffect", &Self::melee_available_effect_);
  fields("rangedAvailableEffect", &Self::ranged_available_effect_);
  fields("psychicAvailableEffect", &Self::psychic_available_effect_);
  fields("meleeSelectedEffect", &Self::melee_selected_effect_);
  fields("rangedSelectedEffect", &Self::ranged_selected_effect_);
  fields("psychicSelectedEffect", &Self::psychic_selected_effect_);
}

// Built anew on each call. A new attack type needs a row here, or the lookups below throw for it.
std::vector<BattleButtonsViewModel::Attack> BattleButtonsViewModel::Attacks() const {
  return {
      {AttackType::Melee, melee_attack_button_, melee_boost_bar_, melee_available_effect_, melee_selected_effect_},
      {AttackType::Ranged, ranged_attack_button_, ranged_boost_bar_, ranged_available_effect_, ranged_selected_effect_},
      {AttackType::Psychic, psychic_attack_button_, psychic_boost_bar_, psychic_available_effect_,
       psychic_selected_effect_}};
}

void BattleButtonsViewModel::Activate() {
  active_ = true;
  ResetAllAttackButtons();
}

void BattleButtonsViewModel::Deactivate() {
  // Sets active_ to false and tests what it was, so a second call in a row does nothing.
  if (!std::exchange(active_, false)) return;
  ResetAllAttackButtons();
  // An empty list matches no type and so blocks every attack button.
  SetAttackButtonsInteractable({});
  SetAllButtonsActive(false);
}

void BattleButtonsViewModel::ResetAllAttackButtons() {
  for (const Attack& attack : Attacks()) {
    attack.button->Deselect();
    attack.selected_effect->SetActive(false);
    attack.available_effect->SetActive(false);
  }
}

// Sets all the buttons, not just the listed ones: {Melee} opens melee and blocks ranged and
// psychic.
void BattleButtonsViewModel::SetAttackButtonsInteractable(const std::vector<AttackType>& attack_types) {
  for (const Attack& attack : Attacks()) {
    attack.button->SetInteractable(std::ranges::count(attack_types, attack.type) > 0);
  }
}

void BattleButtonsViewModel::SetAllButtonsActive(bool active) {
  for (const Attack& attack : Attacks()) {
    SetButtonActive(attack.button, active);
    attack.boost_bar->SetActive(active);
  }
  SetButtonActive(surrender_button_, active);
}

// Visibility and input change together here, whereas SetAllButtonsActive changes only the
// visibility of this button.
void BattleButtonsViewModel::EnableSurrenderButton(bool enabled) {
  SetButtonActive(surrender_button_, enabled);
  ConfigurableButton::SetInteractable(surrender_button_, enabled);
}

void BattleButtonsViewModel::SetAttackButtonActive(AttackType attack_type, bool enabled) {
  // Without pulsing the call has no effect at all: the button keeps its input state too, and the
  // type is not checked.
  if (!allow_pulsing_) return;
  const std::vector<Attack> attacks = Attacks();
  const auto attack = std::ranges::find(attacks, attack_type, &Attack::type);
  if (attack == attacks.end()) throw std::invalid_argument("Unexpected AttackType in SetAttackButtonActive()");
  attack->button->SetInteractable(enabled);
  // The handler above the button may have hidden it because of the configuration. Enabling
  // overrides that; disabling later does not hide it again.
  const auto* const filter = attack->button->Object().FindAbove<AttackTypeSpecificHandler>();
  if (enabled && filter) filter->Object().SetActive(true);  // since the player has no other way on
  attack->available_effect->SetActive(false);               // so that its clip begins anew
  attack->available_effect->SetActive(enabled);
}

void BattleButtonsViewModel::HighlightAttackButton(AttackType attack_type) {
  const std::vector<Attack> attacks = Attacks();
  // Compares every row, so the effect of an earlier choice goes off in the same pass that lights
  // the new one.
  for (const Attack& attack : attacks) attack.selected_effect->SetActive(attack.type == attack_type);
  const auto chosen = std::ranges::find(attacks, attack_type, &Attack::type);
  if (chosen == attacks.end()) throw std::invalid_argument("Unexpected AttackType in HighlightAttackButton()");
  chosen->button->Select();  // which deselects any other
}

}  // namespace OrvikGames::Tamsic
