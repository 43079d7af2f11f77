/*
 * Shows title and description of a BasicSummaryModel; the model's war button is not used here.
 */
#pragma once

#include "foundation/views/view_model.h"

#include "battle_screen_model.h"

namespace OrvikGames::Tamsic {

class LocalisedText;

class BasicSummaryViewModel final : public ViewModelOf<BasicSummaryModel> {
 public:
  static void Describe(Fields<BasicSummaryViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> title_text_, description_text_;
};

}  // namespace OrvikGames::Tamsic
