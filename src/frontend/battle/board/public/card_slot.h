#pragma once

#include "engine/scene/component_type.h"
#include "frontend/battle/board/card_view_model.h"

namespace OrvikGames::Tamsic {

// A place on the board, for one card at most. The card is its child.
class CardSlot final : public Component {
 public:
  // Also one that is hidden; null if the slot is empty.
  CardViewModel* Card() const;
  // It is hidden.
  CardViewModel& NewCard();
  void ReparentCardToSlot(CardViewModel& card) const;
  // The one that is there, or a new one; it is shown.
  CardViewModel& EnsureCard();
};

}  // namespace OrvikGames::Tamsic
