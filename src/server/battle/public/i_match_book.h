#pragma once

#include <optional>
#include <string>
#include <vector>

#include "server/battle/battle_setup.h"

namespace OrvikGames::Tamsic {

// All that is needed to play a battle again up to where it stands.
struct BattleRecord {
  BattleSetup setup;
  int team = 0;  // of whoever holds the token
  std::vector<BattleMove> moves;
  // With which another player sits at the same table; empty if the server plays the other team.
  std::string opponent_token;

  static void Describe(Fields<BattleRecord>& fields);
};

// Who makes the matches and remembers them, by their join tokens. A token that it does not know changes nothing. Of a
// battle between two players, either token tells of moves and of the end for both.
class IMatchBook {
 public:
  virtual ~IMatchBook() = default;

  virtual std::optional<BattleRecord> FindMatch(const std::string& token) = 0;
  virtual void NoteMove(const std::string& token, const BattleMove& move) = 0;
  // Hands out what has been won, once; after that it only tells.
  virtual BattleEndPayload Settle(const std::string& token, const BattleEndState& end) = 0;
  virtual void Forget(const std::string& token) = 0;
};

}  // namespace OrvikGames::Tamsic
