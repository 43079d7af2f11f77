/*
 * Binds two text fields to the view under their names and fills them anew whenever the model
 * changes.
 */
#include "basic_summary_view_model.h"

#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {

void BasicSummaryViewModel::Describe(Fields<BasicSummaryViewModel>& fields) {
  fields("titleText", &BasicSummaryViewModel::title_text_);
  fields("descriptionText", &BasicSummaryViewModel::description_text_);
}

void BasicSummaryViewModel::OnModelChanged() {
  // The model holds keys, which are handed on as they are.
  title_text_->SetLocalisedText(Model()->title);
  description_text_->SetLocalisedText(Model()->description);
}

}  // namespace OrvikGames::Tamsic
