/*
 * Writes the number of owned cards and the total into a label, or empties the label if there are
 * no cards at all.
 */
#include "cards_owned_view_model.h"

#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void CardsOwnedViewModel::Describe(Fields<CardsOwnedViewModel>& fields) {
  fields("cardsOwnedLabel", &CardsOwnedViewModel::cards_owned_label_);
}

void CardsOwnedViewModel::OnModelChanged() {
  // The list says by itself that it is empty.
  if (Model()->total_cards == 0) return cards_owned_label_->SetUnlocalisedText({});
  // The names in quotes are the placeholders that the localised text fills with the numbers.
  cards_owned_label_->SetLocalisedText("COLLECTION_CARDS_OWNED",
                                       {{"Owned", Model()->owned_cards}, {"Total", Model()->total_cards}});
}

}  // namespace OrvikGames::Tamsic
