/*
 * Turns the raw battle state into the team and card models of the screen. TeamFromModel makes a
 * new team on each call and gets its warlord, hand and board from CardFromModel, which keeps the
 * last model for each team and deck index and hands it out again while its inputs are unchanged.
 * SetCardData has to come first, since the models are made from cards_.
 */
#include "frontend/battle/models/battle_model_builder.h"

#include <algorithm>

#include "engine/log/log.h"

namespace OrvikGames::Tamsic {
namespace {

std::optional<InputDeadlineModel> DeadlineFor(const BattleState& state, int team_index) {
  const Shared<const InputRequired>& input = state.input_required;
  // Only the team whose input is awaited gets a deadline, and only when both duration and deadline
  // are given.
  if (!input || input->team_index != team_index || !input->duration || !input->deadline) return std::nullopt;
  return InputDeadlineModel{*input->duration, Instant::FromUnixSeconds(*input->deadline), input->show_after};
}

}  // namespace

void BattleModelBuilder::SetCardData(Shared<const CardData> cards) {
  cards_ = std::move(cards);
  // The card data is not among the things CardFromModel compares, so models made from the old data
  // would otherwise be handed out again.
  made_.clear();
}

Shared<const TeamModel> BattleModelBuilder::TeamFromModel(const BattleModel& model, int team_index,
                                                          const Shared<const EndOfTurnBoost>& shown) {
  const BattleState& state = *model.battle_state;
  const TeamData* const data = FindTeamData(state, team_index);
  const TeamState* const team = FindTeam(state, team_index);
  if (!data || !team) return nullptr;

  const auto made = std::make_shared<TeamModel>(*data, *team, *cards_);
  made->team_index = team_index;
  made->player_team_index = terms_.player_team_index;
  made->has_initiative = team_index == state.initiative_team;
  // An index that finds no card leaves a null entry instead of being dropped, so positions in hand
  // and active_cards still match the state.
  const auto card = [&](int index) { return CardFromModel(model, team_index, index); };
  made->warlord = card(GetTeamWarlordIndex(state, team_index));
  std::ranges::transform(team->hand, std::back_inserter(made->hand), card);
  std::ranges::transform(team->active_cards, std::back_inserter(made->active_cards), card);
  const Shared<const EndOfTurnBoost>& boost = state.end_of_turn_boost;
  // The boost is dereferenced right after IsNews, so IsNews has to be false when there is no
  // boost.
  made->end_of_turn = IsNews(shown, boost) && boost->team_index == team_index;
  made->input_deadline = DeadlineFor(state, team_index);
  if (terms_.warlord_frames_enabled && data->customisations) {
    made->warlord_frame_asset_id = data->customisations->warlord_frame;
  }
  return made;
}

Shared<const CardModel> BattleModelBuilder::CardFromModel(const BattleModel& model, int team_index, int card_index) {
  const BattleState& state = *model.battle_state;
  const TeamState* const team = FindTeam(state, team_index);
  const CharacterState* const card = team ? FindCard(*team, card_index) : nullptr;
  if (!card) return nullptr;

  const Shared<const Character>& record = RecordFor(state, *card);
  // Active multipliers take precedence over the team's general ones; with neither, the default
  // applies.
  const std::optional<AttackMultipliers>& multipliers =
      team->active_attack_multipliers ? team->active_attack_multipliers : team->attack_multipliers;
  // Holds the inputs from outside the card and its record that can change between calls. An input
  // added to the model must be added here too, or a stale model is returned.
  const Setting setting = {
      team_index == state.initiative_team, DoesSpawnKillSkulls(state, terms_.game_mode) && !record->token_character,
      model.is_previewing_attack, model.current_attack_type, multipliers.value_or(AttackMultipliers())};
  // The first request for a key creates an empty entry, which is why made.model is tested below.
  Made& made = made_[{team_index, card_index}];
  // The record is compared as a pointer and the card's state by value, so a reloaded record yields
  // a new model even if its contents are the same.
  if (made.model && made.record == record && made.setting == setting && made.state == *card) return made.model;

  const auto fresh = std::make_shared<CardModel>(*record, *card, team_index, *cards_);
  fresh->player_team_index = terms_.player_team_index;
  fresh->enemy_team_index = terms_.enemy_team_index;
  fresh->is_player_team = team_index == terms_.player_team_index;
  fresh->has_initiative = setting.has_initiative;
  fresh->current_attack_type = setting.attack_type;
  fresh->attack_multipliers = setting.multipliers;
  fresh->will_reward_skulls = setting.will_reward_skulls;
  // In a preview, a card with a current value of 0 for this attack type gets no direction.
  if (setting.is_previewing_attack && fresh->GetAttackValue(setting.attack_type, false) >= 1) {
    fresh->attack_direction = fresh->is_player_team ? CardAttackDirection::Upwards : CardAttackDirection::Downwards;
  }
  made = {*card, record, setting, fresh};
  return fresh;
}

const Shared<const Character>& BattleModelBuilder::RecordFor(const BattleState& state, const CharacterState& card) {
  const Shared<const Character>& record = RecordOf(state, card);
  // insert reports true only for an id not seen before, so a missing record is logged once for
  // each card id and not with every state.
  if (record == Character::EmptyCharacter() && told_missing_.insert(card.id).second) {
    Log::WarningFormat("The battle has no record of the card {0}.", card.id);
  }
  return record;
}

}  // namespace OrvikGames::Tamsic
