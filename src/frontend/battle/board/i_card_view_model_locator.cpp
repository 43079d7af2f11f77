/*
 * Looks up uids through the locator, in order and keeping duplicates. Uids without a card are
 * dropped, so indices may not match; a null locator yields an empty result.
 */
#include "frontend/battle/board/i_card_view_model_locator.h"

#include "frontend/battle/board/card_view_model.h"

namespace OrvikGames::Tamsic {

std::vector<Ref<CardViewModel>> LocateCards(const ICardViewModelLocator* locator,
                                            const std::vector<std::string>& uids) {
  std::vector<Ref<CardViewModel>> cards;
  for (const std::string& uid : uids) {
    CardViewModel* const card = locator ? locator->LocateCard(uid) : nullptr;
    if (card) cards.emplace_back(card);
  }
  return cards;
}

}  // namespace OrvikGames::Tamsic
