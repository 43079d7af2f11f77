/*
 * Gives the JSON names to the prompt for a team's choice and to its two kinds of payload.
 */
#include "battle/connection/state/input_required.h"

namespace OrvikGames::Tamsic {

void InputRequired::Describe(Fields<InputRequired>& fields) {
  using Self = InputRequired;
  // The payload stays raw Json at this stage. A reader has to look at type first to know whether
  // PickMoveInputPayload or PickCardsInputPayload describes it.
  fields("id", &Self::id)("teamIndex", &Self::team_index)("type", &Self::type)("payload", &Self::payload);
  fields("deadline", &Self::deadline)("duration", &Self::duration)("showAfter", &Self::show_after);
}

void PickMoveInputPayload::Describe(Fields<PickMoveInputPayload>& fields) {
  fields("availableAttacks", &PickMoveInputPayload::available_attacks);
}

void PickCardsInputPayload::Describe(Fields<PickCardsInputPayload>& fields) {
  using Self = PickCardsInputPayload;
  fields("activeCards", &Self::active_cards)("cardsAvailable", &Self::cards_available);
  fields("numCardsToPick", &Self::num_cards_to_pick);
}

}  // namespace OrvikGames::Tamsic
