#pragma once

#include <vector>

#include "battle/connection/state/attack_type.h"
#include "engine/controls/button.h"

namespace OrvikGames::Tamsic {

// The buttons of the three attacks, and the one to give up.
class BattleButtonsViewModel final : public Component {
 public:
  static void Describe(Fields<BattleButtonsViewModel>& fields);

  // Null if the scene has none.
  Button* MeleeAttackButton() const { return melee_attack_button_.Get(); }
  Button* RangedAttackButton() const { return ranged_attack_button_.Get(); }
  Button* PsychicAttackButton() const { return psychic_attack_button_.Get(); }
  Button* SurrenderButton() const { return surrender_button_.Get(); }

  // With nothing selected.
  void Activate();
  // Hides all of them.
  void Deactivate();
  void ResetAllAttackButtons();
  // Those of these attacks, and no others.
  void SetAttackButtonsInteractable(const std::vector<AttackType>& attack_types);
  void SetAllButtonsActive(bool active);
  void EnableSurrenderButton(bool enabled);
  // Draws attention to an attack that can be chosen, unless pulsing is not allowed.
  void SetAttackButtonActive(AttackType attack_type, bool enabled);
  // Shows which attack the next press confirms.
  void HighlightAttackButton(AttackType attack_type);
  void AllowPulsing(bool allowed) { allow_pulsing_ = allowed; }

 private:
  struct Attack {
    AttackType type;
    const Ref<Button>& button;
    const Ref<SceneObject>&boost_bar, &available_effect, &selected_effect;
  };
  std::vector<Attack> Attacks() const;

  Ref<Button> melee_attack_button_, ranged_attack_button_, psychic_attack_button_, surrender_button_;
  Ref<SceneObject> melee_boost_bar_, ranged_boost_bar_, psychic_boost_bar_;
  Ref<SceneObject> melee_available_effect_, ranged_available_effect_, psychic_available_effect_;
  Ref<SceneObject> melee_selected_effect_, ranged_selected_effect_, psychic_selected_effect_;
  bool active_ = false, allow_pulsing_ = true;
};

}  // namespace OrvikGames::Tamsic
