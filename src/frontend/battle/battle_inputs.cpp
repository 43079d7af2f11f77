/*
 * Keeps the newest question to the player and whether it is answered. In the newer protocol,
 * questions come within the battle state and are told apart by id; in the legacy one they come as
 * messages without an id, and the state serves only to notice strikes.
 */
#include "battle_inputs.h"

#include "engine/log/log.h"
#include "frontend/battle/models/battle_model.h"

namespace OrvikGames::Tamsic {
namespace {

// What cannot be read leaves the choice empty, which the prompts know how to handle.
template <class Payload>
Payload Read(const Json& json) try {
  return FromJson<Payload>(json);
} catch (const JsonError& error) {
  Log::Exception(error);
  return {};
}

Shared<const BattleInput> InputOf(const InputRequired& required) {
  if (required.type == InputRequired::pick_move) {
    return std::make_shared<BattleInput>(required.id, Read<PickMoveInputPayload>(required.payload));
  }
  if (required.type == InputRequired::pick_cards) {
    return std::make_shared<BattleInput>(required.id, Read<PickCardsInputPayload>(required.payload));
  }
  Log::ErrorFormat("Unrecognised input type: {0}", required.type);
  return nullptr;
}

}  // namespace

void BattleInputs::Begin(int player_team_index) {
  *this = {};
  // Follows the reset, which would set it back to 0.
  player_team_index_ = player_team_index;
}

void BattleInputs::Hear(const BattleState& state, bool is_legacy) {
  if (is_legacy) {
    const TeamState* const team = FindTeam(state, player_team_index_);
    // A rise, as from 0 to 1, drops the open question; an equal or lower count is just remembered.
    const int strikes = team ? team->strikes.value_or(0) : 0;
    // The server has chosen for the player.
    if (std::exchange(strikes_, strikes) < strikes) newest_ = nullptr;
    return;
  }
  const InputRequired* const required = state.input_required.get();
  if (!required || required->team_index != player_team_index_) {
    newest_ = nullptr;
  } else if (!newest_ || newest_->id != required->id) {
    // Read once for each new id, so the object stays the same while the question is repeated, and
    // Answer can recognise it by its address.
    newest_ = InputOf(*required);
    is_answered_ = answered_.contains(required->id);
  }
}

// Coming back to a battle repeats the open question.
void BattleInputs::HearLegacy(BattleInput input) {
  // Without an id, an equal choice counts as a repeat only while the question is open. Once
  // answered, it is a new question.
  if (Open() && newest_->choice == input.choice) return;
  newest_ = std::make_shared<BattleInput>(std::move(input));
  is_answered_ = false;
}

void BattleInputs::Answer(const BattleInput& input) {
  if (input.id) answered_.insert(*input.id);
  // A late answer to an older question must not close the newer one.
  if (&input == newest_.get()) is_answered_ = true;
}

void BattleInputs::Reopen(const BattleInput& input) {
  if (input.id) answered_.erase(*input.id);
  if (&input == newest_.get()) is_answered_ = false;
}

}  // namespace OrvikGames::Tamsic
