#pragma once

#include <string>
#include <vector>

#include "battle/connection/state/attack_type.h"
#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// What a server of the first generation sends beside the state. In the second, all of it lies in the state.

struct MoveRequired {
  std::vector<AttackType> available_attacks;

  static void Describe(Fields<MoveRequired>& fields);
};

struct PickCardsRequired {
  std::vector<int> active_cards, cards_available;
  int num_cards_to_pick = 0;

  static void Describe(Fields<PickCardsRequired>& fields);
};

struct BattleEnd {
  struct CharacterEnd {
    float usefulness = 0;
    std::string id;
    bool dead = false;

    static void Describe(Fields<CharacterEnd>& fields);
  };
  struct TeamEnd {
    std::vector<CharacterEnd> cards;

    static void Describe(Fields<TeamEnd>& fields);
  };

  int winning_team = 0;
  std::vector<int> dead_members;
  std::vector<TeamEnd> teams;
  // The JSON text of a BattleEndPayload.
  std::string payload;

  static void Describe(Fields<BattleEnd>& fields);
};

}  // namespace OrvikGames::Tamsic
