/*
 * Runs the player's choice of an attack as a routine. The buttons only put presses into a queue,
 * from which Ask() takes them: a press previews its attack, and pressing the previewed attack
 * again sends it to the battle service. The display's model holds what is previewed, so it decides
 * between the two. Which buttons are active is worked out from the attacks offered, seen and
 * enabled, and refreshed by a pulse that runs until the first preview or the close.
 */
#include "attack_prompt.h"

#include <algorithm>

#include "battle/connection/i_battle_service.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/letter_case.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/config/i_config_service.h"
#include "frontend/battle/hud/attack_type_filter_service.h"
#include "frontend/battle/models/attack_damage.h"

#include "battle_display.h"
#include "battle_events.h"
#include "battle_rounds_view_model.h"
#include "battle_tutorial.h"

namespace OrvikGames::Tamsic {
namespace {

// While the pulse runs, a changed configuration reaches the buttons after at most about this much
// game time.
constexpr Duration pulse_interval = 5s;

// "battle_preview_melee"
std::string SoundOf(std::string_view step, AttackType type) {
  return Format("battle_{0}_{1}", step, LowerCased(NameOf(type)));
}

// Of these attacks; all of them where none is left.
std::vector<AttackType> Limit(const std::vector<AttackType>& allowed, std::vector<AttackType> attacks) {
  std::vector<AttackType> left;
  std::ranges::copy_if(attacks, std::back_inserter(left),
                       [&](AttackType type) { return std::ranges::count(allowed, type) > 0; });
  // If Melee and Psychic are allowed, Melee and Ranged become Melee alone. If only Psychic is
  // allowed, none would be left, so both stay.
  return left.empty() ? attacks : left;
}

}  // namespace

void AttackPrompt::Describe(Fields<AttackPrompt>& fields) {
  using Self = AttackPrompt;
  fields("display", &Self::display_)("events", &Self::events_)("buttons", &Self::buttons_);
  fields("totalDamagePreview", &Self::total_damage_preview_)("tutorial", &Self::tutorial_);
}

void AttackPrompt::OnEnable() {
  // The defaults, all three attacks, hold until the configuration yields; it may do so again
  // during the battle.
  enabled_ = BattleConfiguration().enabled_attack_types;
  const auto follow = [this](const BattleConfiguration& news) { enabled_ = news.enabled_attack_types; };
  config_->GetConfig<BattleConfiguration>("/battle").Subscribe(follow).AddTo(EnablePeriod());
  const auto follow_types = [this](const std::vector<AttackType>& types) { seen_ = types; };
  attack_type_filter_->AttackTypes().Subscribe(follow_types).AddTo(EnablePeriod());
  for (const auto& [button, type] : {std::pair(buttons_->MeleeAttackButton(), AttackType::Melee),
                                     std::pair(buttons_->RangedAttackButton(), AttackType::Ranged),
                                     std::pair(buttons_->PsychicAttackButton(), AttackType::Psychic)}) {
    // A press has no effect until Ask() takes it from the queue. The type is captured by value, as
    // the loop variable is gone by then.
    if (button) button->Clicked().Subscribe([this, type] { presses_.Push(type); }).AddTo(EnablePeriod());
  }
  Close();
}

Routine AttackPrompt::Ask(BattleRoundsViewModel& battle, Shared<const BattleInput> input, bool is_new,
                          std::stop_token token) {
  if (is_new) audio_->TriggerEvent("battle_notification");
  display_->ShowBattleControls(true);
  const BattleModelBuilder::Terms terms = display_->Builder().GetTerms();
  if (is_new) co_await events_->TriggerYourTurnBanner(display_->Model().battle_state, terms.player_team_index);
  // The input must ask for a move, as std::get throws for any other choice. The list has to be set
  // before the pulse starts, which reads it.
  offered_ = std::get<PickMoveInputPayload>(input->choice).available_attacks;
  co_await tutorial_->Check("");
  co_await tutorial_->Check("attack");
  // An attack that was chosen before is still seen on the cards.
  if (display_->Model().current_attack_type != AttackType::Invalid) co_await Settle(AttackType::Invalid);
  pulse_ = Routines().Start(PeriodicallyPulseAttackButtons());
  battle.SetNote("BATTLE_PICK_MOVE");
  buttons_->EnableSurrenderButton(true);

  AttackType chosen = AttackType::Invalid;
  // What was pressed while something else was shown was not meant for this.
  presses_.Clear();
  while (chosen == AttackType::Invalid) {
    co_await Until([this, &token] { return presses_.Count() > 0 || token.stop_requested(); });
    // A stop request is looked at only here, so a preview under way is first shown to its end.
    // Nothing is sent then, but the prompt is still closed below.
    if (token.stop_requested()) break;
    const AttackType pressed = presses_.Pop();
    const BattleModel& shown = display_->Model();
    // Melee, then Ranged, gives two previews; only another Ranged confirms. The preview flag
    // matters too, since an attack may be current without being previewed.
    const bool is_confirmed = shown.is_previewing_attack && shown.current_attack_type == pressed;
    if (is_confirmed) {
      chosen = pressed;
      Send(battle, input, chosen);
    } else {
      co_await Preview(battle, pressed);
      // Who has pressed it again has not yet seen what it does. Another attack was a change of mind.
      while (presses_.Pop([pressed](AttackType type) { return type == pressed; }) == pressed) continue;
    }
  }
  Close();
  // After a choice the attack stays in the model without its preview; after a stop it goes back to
  // Invalid.
  co_await Settle(chosen);
}

void AttackPrompt::Close() {
  // Stopped first, as its next round would activate buttons again.
  pulse_.Stop();
  buttons_->SetAttackButtonsInteractable({});
  buttons_->ResetAllAttackButtons();
  buttons_->EnableSurrenderButton(false);
  total_damage_preview_->Object().SetActive(false);
}

void AttackPrompt::CloseForGood() {
  Close();
  buttons_->AllowPulsing(false);
}

std::vector<AttackType> AttackPrompt::PressableAttacks() const {
  const std::vector<AttackType> all(std::begin(all_attack_types), std::end(all_attack_types));
  // Read from the inside out: offered, then seen, then enabled. A list that would leave nothing is
  // passed over: if the server offers Melee and only Ranged is enabled, Melee can still be
  // pressed.
  return Limit(enabled_, Limit(seen_, Limit(offered_, all)));
}

Routine AttackPrompt::PeriodicallyPulseAttackButtons() {
  audio_->TriggerEvent("battle_buttons_active");
  for (;;) {
    // Worked out anew in each round, because enabled_ and seen_ may change while the player
    // thinks.
    const std::vector<AttackType> pressable = PressableAttacks();
    for (const AttackType type : all_attack_types) {
      buttons_->SetAttackButtonActive(type, std::ranges::count(pressable, type) > 0);
    }
    co_await WaitFor(pulse_interval, ClockKind::Game);
  }
}

Routine AttackPrompt::Preview(BattleRoundsViewModel& battle, AttackType type) {
  // Ask() does not start the pulse again after a preview, so it cannot disturb the highlighted
  // button.
  pulse_.Stop();
  buttons_->HighlightAttackButton(type);
  audio_->TriggerEvent(SoundOf("preview", type));
  total_damage_preview_->Object().SetActive(true);
  total_damage_preview_->SetModel(std::make_shared<TotalDamagePreviewModel>(TotalDamageOf(type)));
  battle.SetNote("");  // the chosen button says what is asked
  // A changed copy is handed to the display. Once the transition is over, Ask() compares the next
  // press with the model shown.
  BattleModel preview = display_->Model();
  preview.is_previewing_attack = true;
  preview.current_attack_type = type;
  co_await display_->TransitionToModel(preview);
  co_await tutorial_->Check("attackSelected");
}

Routine AttackPrompt::Settle(AttackType chosen) {
  BattleModel settled = display_->Model();
  settled.is_previewing_attack = false;
  settled.current_attack_type = chosen;
  co_await display_->TransitionToModel(settled);
}

TotalDamagePreviewModel AttackPrompt::TotalDamageOf(AttackType type) const {
  const BattleState& state = *display_->Model().battle_state;
  const auto& [player, enemy, mode, frames] = display_->Builder().GetTerms();
  const DamageInfo own = CalculateTotalDamage(state, player, type), other = CalculateTotalDamage(state, enemy, type);
  TotalDamagePreviewModel total;
  // Multipliers count only for the team with the initiative. If the enemy's damage is 10, and 12
  // with multipliers, 12 is shown when he has it, otherwise 10.
  total.enemy_damage = state.initiative_team == enemy ? other.damage_with_multipliers_applied : other.damage;
  // Without the initiative, the player's damage and boost keep the defaults of the model.
  if (state.initiative_team != player) return total;
  total.player_damage = own.damage_with_multipliers_applied;
  // Compared with the plain damage: from 10, a result of 12 is Buffed, 8 is Nerfed, and 10 is
  // None.
  total.player_damage_boost_state = total.player_damage > own.damage   ? BoostState::Buffed
                                    : total.player_damage < own.damage ? BoostState::Nerfed
                                                                       : BoostState::None;
  return total;
}

void AttackPrompt::Send(BattleRoundsViewModel& battle, const Shared<const BattleInput>& input, AttackType type) {
  audio_->TriggerEvent(SoundOf("confirm", type));
  battle.Answer(*input);
  // The failure handler gets the shared input, so that the same question can be put again.
  battles_->PerformAttack(input->id, type, battle.AskAgainOnFailure(input));
}

}  // namespace OrvikGames::Tamsic
