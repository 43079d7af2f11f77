#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/matchmaking.h"

#include "call.h"
#include "decks.h"

namespace OrvikGames::Tamsic::Server {

// What a battle is fought for, and how.
struct MatchTerms {
  Stake stake;
  DeckTerms deck;
  std::vector<std::string> modifiers;
  bool is_timed = false;
  int team = 0;
  // Whose name the opponent bears; by default that of one of the extras.
  std::string opponent_id;
  // Then the opponent bears the name of its warlord.
  bool is_boss = false;
  const BattleScript* script = nullptr;
};

// Finds the player who calls an opponent of equal strength, which the server plays. A player has one match at a time.
FindMatchResponse MakeMatch(Call& call, const MatchTerms& terms);

// One battle of two players, of whom the host is the first team. Refuses a deck of theirs that may not fight.
struct Duelist {
  std::string player_id;
  DeckTerms deck;
};
void MakeDuel(Call& call, const Stake& stake, const Duelist& host, const Duelist& guest);
// Where its player will find it.
FindMatchResponse DirectionsTo(const Match& match);

// With its first move. Takes what it costs, once.
void Begin(const Call& call, const Match& match);
// Gives the player what the battle has brought.
BattleEndPayload Settle(Call& call, const Match& match, const BattleEndState& end);

}  // namespace OrvikGames::Tamsic::Server
