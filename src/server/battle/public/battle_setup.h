#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "api/records/deck_rules.h"
#include "battle/connection/state/battle_state.h"
#include "server/battle/battle_script.h"

namespace OrvikGames::Tamsic {

struct BattleSide {
  TeamData player;
  // The warlord first.
  std::vector<CardOverride> deck;
  bool plays_by_itself = false;  // answered for by the server
  bool goes_easy = false;        // then it keeps back its best attack

  static void Describe(Fields<BattleSide>& fields);
};

// All that decides a battle, but for the moves of its players.
struct BattleSetup {
  std::int64_t seed = 0;
  std::vector<BattleSide> sides;       // two, by team index
  std::vector<std::string> modifiers;  // ids of traits
  std::optional<int> turn_seconds;     // without them, a prompt waits for ever
  Instant starts_at;
  bool card_death = false;  // what falls is out for the rest of the campaign
  bool pays_skulls = true;  // for kills
  std::optional<BattleScript> script;

  static void Describe(Fields<BattleSetup>& fields);

  // With its decks and terms in place of these.
  void Follow(const BattleScript& told);
};

struct BattleMove {
  enum class Kind { Attack, Deploy, Concede, TimeOut };

  Kind kind = Kind::Attack;
  int team = 0;
  AttackType attack = AttackType::Invalid;  // Attack
  std::vector<int> cards;                   // Deploy: a card index for each slot
  Instant at;

  static void Describe(Fields<BattleMove>& fields);
  friend void Describe(EnumNames<Kind>& names);
};

}  // namespace OrvikGames::Tamsic
