#include "frontend/cards/collection/sorted_cards.h"

#include <utility>

#include "frontend/cards/collection/card_texts.h"

namespace OrvikGames::Tamsic {

const CharacterModels& SortedCards::Sort(const CharacterModels& cards, const FilterDefinition& filter,
                                         const Shared<const CardData>& card_data, const CardTexts& texts) {
  const Order order = {filter.sort_type, filter.sort_order, card_data, texts.LanguageNumber()};
  if (std::exchange(order_, order) != order || cards != cards_) {
    sorted_ = filter.SortCharacters(cards, card_data->traits, texts);
    cards_ = cards;
  }
  return sorted_;
}

}  // namespace OrvikGames::Tamsic
