/*
 * Builds a ready battle state for tests from two equal line-ups, whose fighters refer by id to
 * shared character cards.
 */
#pragma once

#include <string>

#include "battle/connection/state/battle_state.h"

namespace OrvikGames::Tamsic {

// Only the first number of each stat varies; the second is fixed at 5 for melee and 9 for wounds.
inline CharacterState Fighter(std::string uid, std::string id, int wounds, int melee) {
  return {.uid = std::move(uid), .id = std::move(id), .melee = AttackStat{melee, 5}, .wounds = WoundsStat{wounds, 9}};
}

// Two teams of a warlord and two bodyguards, one of whom is defeated. The player has the first, and the initiative.
inline BattleState TwoTeams() {
  BattleState state;
  auto context = std::make_shared<BattleContext>();
  context->team_data = {{.name = "Mara"}, {.name = "Kolt"}};
  state.battle_context = context;
  auto characters = std::make_shared<Characters>();
  for (const char* const id : {"LORD", "GUARD"}) {
    // The first letter decides who is the warlord: true for LORD, false for GUARD.
    Character card = {
        .id = id, .faction = "vharn", .rarity = Rarity::Common, .ready = "Ranged", .warlord = id[0] == 'L'};
    (*characters)[id] = std::make_shared<Character>(card);
  }
  state.character_data = characters;
  for (const std::string team : {"a", "b"}) {
    // The uids become a0 to a2 and b0 to b2. Both guards share one card, so only the uid tells
    // them apart. The third fighter, with 0 wounds, is the defeated one.
    state.teams.push_back({.player_deck = {Fighter(team + "0", "LORD", 9, 5), Fighter(team + "1", "GUARD", 9, 10),
                                           Fighter(team + "2", "GUARD", 0, 7)},
                           .active_cards = {1, -1, 2},
                           .hand = {0},
                           .attack_multipliers = AttackMultipliers{1.1f, 1, 1}});
  }
  return state;
}

}  // namespace OrvikGames::Tamsic
