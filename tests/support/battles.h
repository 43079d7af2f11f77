#pragma once

#include <initializer_list>
#include <string_view>

#include "server/battle/battle.h"
#include "server/world/cards.h"

namespace OrvikGames::Tamsic {

// Of these cards, the warlord first.
inline BattleSide SideWith(std::initializer_list<std::string_view> names, int level = 0) {
  BattleSide side;
  for (const std::string_view name : names) side.deck.push_back({World::CardNamed(name), level});
  return side;
}

// All cards of a faction, under its first warlord.
inline BattleSide SideOf(Faction faction, int level, bool plays_by_itself = false) {
  BattleSide side = {{.name = NameOf(faction)}, {{}}, plays_by_itself};
  for (const std::string& id : World::CardsOf(faction)) {
    if (!World::Card(id).warlord) {
      side.deck.push_back({id, level});
    } else if (side.deck[0].id.empty()) {
      side.deck[0] = {id, level};
    }
  }
  return side;
}

// What the server would do in the place of whoever is asked.
inline BattleMove AdviceFor(const Battle& battle) {
  return Advise(battle.Now(), *battle.Now().input_required);
}

// All states of a battle in which both teams follow the advice.
inline std::vector<BattleState> RecordBattle(const BattleSetup& setup) {
  Battle battle(setup);
  while (!battle.Now().battle_end) battle.Play(AdviceFor(battle));
  return battle.History();
}

// Between two full decks, who show nearly all that can happen.
inline std::vector<BattleState> RecordLongBattle() {
  BattleSetup setup = {1, {SideOf(Faction::Aurelan, 6), SideOf(Faction::Grukk, 6)}};
  for (int team = 0; const Faction allies : {Faction::Vigilar, Faction::Hivrel}) {
    const std::vector<CardOverride> more = SideOf(allies, 6).deck;
    std::vector<CardOverride>& deck = setup.sides[team++].deck;
    deck.insert(deck.end(), more.begin() + 1, more.begin() + 5);
  }
  return RecordBattle(setup);
}

}  // namespace OrvikGames::Tamsic
