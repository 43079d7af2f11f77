#pragma once

#include <string>

#include "engine/records/ordered_map.h"
#include "frontend/cards/collection/filter_definition.h"

namespace OrvikGames::Tamsic {

// The largest values among some cards; those of battles at the highest level.
struct CardFilterMaxStats {
  int wounds = 0, melee = 0, psychic = 0, ranged = 0, points = 0;

  bool operator==(const CardFilterMaxStats&) const = default;
};

// What there is to choose from.
struct CardFilterChoices {
  CardFilterMaxStats max_stats;
  // The titles of the groups that cards have, by their ids.
  OrderedMap<std::string, std::string> trait_options;

  bool operator==(const CardFilterChoices&) const = default;
};

struct CardFilterOptionsModel {
  Shared<const FilterDefinition> selected;
  // The largest values are rounded up to multiples of 5.
  CardFilterChoices choices;
  // Such a list has an order and a rarity of its own.
  bool is_wildcard_screen = false;
  // Takes what the player has chosen.
  Shared<FilterSubject> filter;
};

}  // namespace OrvikGames::Tamsic
