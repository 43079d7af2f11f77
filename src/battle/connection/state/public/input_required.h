#pragma once

#include <optional>
#include <string>
#include <vector>

#include "battle/connection/state/legacy_messages.h"

namespace OrvikGames::Tamsic {

// A team is asked for its choice. The answer repeats the id.
struct InputRequired {
  static constexpr char pick_move[] = "pick_move", pick_cards[] = "pick_cards";

  std::string id;
  int team_index = 0;
  // One of the two above, which tells the record of the payload.
  std::string type;
  Json payload;
  std::optional<int> deadline;              // in seconds since 1970
  std::optional<int> duration, show_after;  // in seconds; the countdown is hidden at first

  static void Describe(Fields<InputRequired>& fields);
};

struct PickMoveInputPayload {
  std::vector<AttackType> available_attacks;

  static void Describe(Fields<PickMoveInputPayload>& fields);
  static PickMoveInputPayload FromMessage(const MoveRequired& message) { return {message.available_attacks}; }
};

// The answer names a card index for each slot.
struct PickCardsInputPayload {
  std::vector<int> active_cards, cards_available;
  int num_cards_to_pick = 0;

  static void Describe(Fields<PickCardsInputPayload>& fields);
  static PickCardsInputPayload FromMessage(const PickCardsRequired& message) {
    return {message.active_cards, message.cards_available, message.num_cards_to_pick};
  }
};

}  // namespace OrvikGames::Tamsic
