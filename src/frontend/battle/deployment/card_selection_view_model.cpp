#include "frontend/battle/deployment/card_selection_view_model.h"

#include "engine/reactive/sources.h"

namespace OrvikGames::Tamsic {

void CardSelectionViewModel::Describe(Fields<CardSelectionViewModel>& /*fields*/) {}

void CardSelectionViewModel::Activate(int, std::vector<int>, std::vector<int>, std::vector<Shared<const CardModel>>,
                                      int) {}

void CardSelectionViewModel::Deactivate() {}

Observable<std::vector<int>> CardSelectionViewModel::CardsPicked() const {
  return Never<std::vector<int>>();
}

}  // namespace OrvikGames::Tamsic
