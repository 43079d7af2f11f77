#pragma once

#include <vector>

#include "engine/reactive/subject.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/models/card_model.h"

namespace OrvikGames::Tamsic {

// Lets the player drag cards from the hand into the slots of the board.
class CardSelectionViewModel final : public Component {
 public:
  static void Describe(Fields<CardSelectionViewModel>& fields);

  // `hand` has the card indices of `hand_items`.
  void Activate(int num_cards_to_pick, std::vector<int> active_cards, std::vector<int> hand,
                std::vector<Shared<const CardModel>> hand_items, int warlord);
  void Deactivate();

  // The cards on the slots: now, then at each change. Completes when the pick has ended, be it done or given up; after
  // that, whoever asks hears the last value and the end.
  Observable<std::vector<int>> CardsPicked() const;
  // The card index of a card of the hand that was tapped.
  Observable<int> CardClicked() const { return card_clicked_; }

 private:
  Subject<int> card_clicked_;
};

}  // namespace OrvikGames::Tamsic
