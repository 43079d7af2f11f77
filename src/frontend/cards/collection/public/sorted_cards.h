#pragma once

#include "frontend/cards/collection/filter_definition.h"

namespace OrvikGames::Tamsic {

class CardComparer;

// Keeps cards in order for a list that is searched and filtered: they are sorted anew only when that moves one of them.
class SortedCards {
 public:
  const CharacterModels& Sort(const CharacterModels& cards, const FilterDefinition& filter,
                              const Shared<const CardData>& card_data, const CardTexts& texts);

 private:
  struct Order {
    SortType type = SortType::Cost;
    SortOrder direction = SortOrder::Ascending;
    Shared<const CardData> card_data;
    int language = 0;

    bool operator==(const Order&) const = default;
  };

  // Puts each card where the former one at its place in the list has come to.
  bool TakePlaces(const CharacterModels& cards, const CardComparer& comparer);

  Order order_;
  CharacterModels cards_, sorted_;
};

}  // namespace OrvikGames::Tamsic
