/*
 * Returns cards in the filter's order with as little work as it can: the last result as it is, the
 * last result with some cards exchanged, or a full sort.
 */
#include "frontend/cards/collection/sorted_cards.h"

#include <algorithm>
#include <utility>

#include "frontend/cards/collection/card_texts.h"

#include "card_comparer.h"

namespace OrvikGames::Tamsic {

const CharacterModels& SortedCards::Sort(const CharacterModels& cards, const FilterDefinition& filter,
                                         const Shared<const CardData>& card_data, const CardTexts& texts) {
  const Order order = {filter.sort_type, filter.sort_order, card_data, texts.LanguageNumber()};
  // Stores the new order at once and compares the former one with it.
  const bool is_same_order = std::exchange(order_, order) == order;
  if (is_same_order && cards == cards_) return sorted_;
  const CardComparer comparer(filter.sort_type, filter.sort_order, card_data->traits, texts);
  if (!is_same_order || !TakePlaces(cards, comparer)) {
    sorted_ = filter.SortCharacters(cards, card_data->traits, texts);
  }
  cards_ = cards;
  return sorted_;
}

// Unless one of them belongs elsewhere now.
bool SortedCards::TakePlaces(const CharacterModels& cards, const CardComparer& comparer) {
  if (cards.size() != cards_.size()) return false;
  for (std::size_t i = 0; i < cards.size(); ++i) {
    if (cards[i] == cards_[i]) continue;
    // Stopping halfway can leave sorted_ partly changed, which does not matter because Sort then
    // rebuilds it whole.
    if (!comparer.AreAlike(*cards[i], *cards_[i])) return false;
    std::ranges::replace(sorted_, cards_[i], cards[i]);
  }
  return true;
}

}  // namespace OrvikGames::Tamsic
