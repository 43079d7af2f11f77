#pragma once

#include <stop_token>
#include <vector>

#include "engine/routines/routines.h"
#include "engine/scene/component.h"
#include "foundation/helpers/coro_queue.h"
#include "frontend/battle/hud/battle_buttons_view_model.h"
#include "frontend/battle/hud/total_damage_preview_view_model.h"

#include "battle_inputs.h"

namespace OrvikGames::Tamsic {

class BattleDisplay;
class BattleEvents;
class BattleRoundsViewModel;
class BattleTutorial;
class IAttackTypeFilterService;
class IAudioService;
class IBattleService;
class IConfigService;

// Lets the player choose an attack: the first press shows what it would do, the second one strikes.
class AttackPrompt final : public Component {
 public:
  static void Describe(Fields<AttackPrompt>& fields);

  // Ends when he has chosen, or something else has to be shown first.
  Routine Ask(BattleRoundsViewModel& battle, Shared<const BattleInput> input, bool is_new, std::stop_token token);
  // Nothing can be pressed any more, and nothing is previewed.
  void Close();
  // Until the end of the battle.
  void CloseForGood();

 private:
  void OnEnable() override;
  void OnDisable() override { Close(); }

  // Some can always be pressed.
  std::vector<AttackType> PressableAttacks() const;
  Routine PeriodicallyPulseAttackButtons();
  Routine Preview(BattleRoundsViewModel& battle, AttackType type);
  // Ends any preview.
  Routine Settle(AttackType chosen);
  TotalDamagePreviewModel TotalDamageOf(AttackType type) const;
  void Send(BattleRoundsViewModel& battle, const Shared<const BattleInput>& input, AttackType type);

  Need<IAttackTypeFilterService> attack_type_filter_{this};
  Need<IAudioService> audio_{this};
  Need<IBattleService> battles_{this};
  Need<IConfigService> config_{this};

  Ref<BattleDisplay> display_;
  Ref<BattleEvents> events_;
  Ref<BattleButtonsViewModel> buttons_;
  Ref<TotalDamagePreviewViewModel> total_damage_preview_;
  Ref<BattleTutorial> tutorial_;

  // By the server; by the configuration, which may also hide some.
  std::vector<AttackType> offered_, enabled_, seen_;
  CoroQueue<AttackType> presses_;
  RoutineHandle pulse_;
};

}  // namespace OrvikGames::Tamsic
