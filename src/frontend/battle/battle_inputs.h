#pragma once

#include <optional>
#include <set>
#include <string>
#include <variant>

#include "battle/connection/state/battle_state.h"

namespace OrvikGames::Tamsic {

// A choice that the server wants from the player.
struct BattleInput {
  // None in the first generation of the protocol.
  std::optional<std::string> id;
  std::variant<PickMoveInputPayload, PickCardsInputPayload> choice;
};

// Remembers what the player is asked, until he has answered: whatever else happens in the battle, the question stays.
class BattleInputs final {
 public:
  // From now on nothing that was asked before counts.
  void Begin(int player_team_index);

  // In the order in which they come from the server.
  void Hear(const BattleState& state, bool is_legacy);
  void Hear(const MoveRequired& message) { HearLegacy({{}, PickMoveInputPayload::FromMessage(message)}); }
  void Hear(const PickCardsRequired& message) { HearLegacy({{}, PickCardsInputPayload::FromMessage(message)}); }

  // Null if there is nothing to answer.
  Shared<const BattleInput> Open() const { return is_answered_ ? nullptr : newest_; }
  void Answer(const BattleInput& input);
  // The answer was not taken.
  void Reopen(const BattleInput& input);

 private:
  void HearLegacy(BattleInput input);

  int player_team_index_ = 0;
  Shared<const BattleInput> newest_;
  bool is_answered_ = false;
  std::set<std::string> answered_;
  int strikes_ = 0;
};

}  // namespace OrvikGames::Tamsic
