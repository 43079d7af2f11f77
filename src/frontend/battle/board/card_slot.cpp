/*
 * Finds, creates and adopts the card that sits below a slot in the scene tree.
 */
#include "frontend/battle/board/card_slot.h"

#include "engine/container/container.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

CardViewModel* CardSlot::Card() const {
  return Object().FindBelow<CardViewModel>(Hidden::Include);
}

CardViewModel& CardSlot::NewCard() {
  CardViewModel& card = *Object().GetContainer().Resolve<CardViewModel>();
  ReparentCardToSlot(card);
  return card;
}

void CardSlot::ReparentCardToSlot(CardViewModel& card) const {
  card.Object().SetParent(Object());
}

// An existing card is used again even if hidden, since Card() looks among hidden objects too, so
// repeated calls do not pile up cards.
CardViewModel& CardSlot::EnsureCard() {
  CardViewModel& card = Card() ? *Card() : NewCard();
  card.Object().SetActive(true);
  return card;
}

}  // namespace OrvikGames::Tamsic
