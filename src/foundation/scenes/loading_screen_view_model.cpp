#include "loading_screen_view_model.h"

#include "engine/scene/links.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "foundation/texts/i_localisation_helper.h"

namespace OrvikGames::Tamsic {

void LoadingScreenViewModel::Describe(Fields<LoadingScreenViewModel>& fields) {
  fields("loadingText", &LoadingScreenViewModel::loading_text_)("hintText", &LoadingScreenViewModel::hint_text_);
  fields("cancelObject", &LoadingScreenViewModel::cancel_object_);
  fields("cancelButton", &LoadingScreenViewModel::cancel_button_);
}

void LoadingScreenViewModel::OnStart() {
  Forward(cancel_button_->Clicked(), &LoadingScreenModel::on_cancel_clicked);
}

void LoadingScreenViewModel::OnModelChanged() {
  localisation_->SetLocalisedText(*loading_text_, Model()->loading_string);
  localisation_->SetLocalisedText(*hint_text_, Model()->hint_string);
  cancel_object_->SetActive(Model()->show_cancel);
}

}  // namespace OrvikGames::Tamsic
