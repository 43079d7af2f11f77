#pragma once

#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "frontend/cards/collection/filter_definition.h"

namespace OrvikGames::Tamsic {

// What a list of tiles shows: cards, then empty slots, then locked ones.
struct CollectionItems {
  CharacterModels models;
  // Decides what the tiles tell, and what a tap on them does.
  CollectionItemRole role = CollectionItemRole::Collection;
  int empty_slots = 0, locked_slots = 0;
  // Cards with one of these are marked.
  std::vector<std::string> boosted_keywords = {};
  bool hide_slot_unlock_ranks = false;
  // What a tap spends on a card, in the role WildcardChooseCard.
  std::string wildcard_id = {};
};

}  // namespace OrvikGames::Tamsic
