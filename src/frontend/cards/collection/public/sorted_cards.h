#pragma once

#include "frontend/cards/collection/filter_definition.h"

namespace OrvikGames::Tamsic {

// Keeps cards in order for a list that is searched and filtered: they are sorted anew only when there are others, or
// when they are to be in another order.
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

  Order order_;
  CharacterModels cards_, sorted_;
};

}  // namespace OrvikGames::Tamsic
