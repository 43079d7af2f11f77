/*
 * A view of a single label, which is written anew from the model whenever that changes; it keeps
 * no other state.
 */
#pragma once

#include "foundation/texts/localised_text.h"
#include "foundation/views/view_model.h"

#include "card_collection_models.h"

namespace OrvikGames::Tamsic {

class CardsOwnedViewModel final : public ViewModelOf<CardsOwnedModel> {
 public:
  static void Describe(Fields<CardsOwnedViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> cards_owned_label_;
};

}  // namespace OrvikGames::Tamsic
