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
inline BattleSide SideOf(Faction faction, int level, bool plays_by_itself) {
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

// What the server would do in the player's place.
inline BattleMove AdviceFor(const Battle& battle) {
  return Advise(battle.Now(), *battle.Now().input_required);
}

}  // namespace OrvikGames::Tamsic
