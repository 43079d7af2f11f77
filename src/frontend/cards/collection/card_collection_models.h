#pragma once

#include <map>
#include <string>

#include "engine/lifetime/delegate.h"
#include "frontend/cards/collection/filter_definition.h"

namespace OrvikGames::Tamsic {

struct CardCollectionScreenModel {
  CharacterModels warlords, bodyguards;
  bool filter_active = false;
  std::string search_text;
  Faction current_faction = Faction::Invalid;
  // With the cards that the filter hides.
  std::map<Faction, int> faction_counts;
  // Another one has other cards begin at the top.
  Shared<const FilterDefinition> filter;
  Delegate<> on_sort_clicked;
  Delegate<const std::string&> on_search_updated;
};

// Among the cards that pass the filter.
struct CardsOwnedModel {
  int owned_cards = 0, total_cards = 0;
};

}  // namespace OrvikGames::Tamsic
