/*
 * Puts the loading screen's model on the screen: the two text keys go to the localised texts, and
 * show_cancel switches the object of the cancel button. Clicks go the other way, to the model's
 * delegate.
 */
#include "loading_screen_view_model.h"

#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {

void LoadingScreenViewModel::Describe(Fields<LoadingScreenViewModel>& fields) {
  fields("loadingText", &LoadingScreenViewModel::loading_text_)("hintText", &LoadingScreenViewModel::hint_text_);
  fields("cancelObject", &LoadingScreenViewModel::cancel_object_);
  fields("cancelButton", &LoadingScreenViewModel::cancel_button_);
}

void LoadingScreenViewModel::OnStart() {
  // Names the member instead of passing its present value, since the model gets a new delegate
  // with each update.
  Forward(cancel_button_->Clicked(), &LoadingScreenModel::on_cancel_clicked);
}

void LoadingScreenViewModel::OnModelChanged() {
  loading_text_->SetLocalisedText(Model()->loading_string);
  hint_text_->SetLocalisedText(Model()->hint_string);
  cancel_object_->SetActive(Model()->show_cancel);
}

}  // namespace OrvikGames::Tamsic
