/*
 * Shows a title, a description and a button text from its model, and sends the model's request
 * when the button is pressed. The request is made anew for each press, from the model of that
 * moment.
 */
#include "confirmation_screen_view_model.h"

#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "ui/popups/request_button.h"

namespace OrvikGames::Tamsic {

void ConfirmationScreenViewModel::Describe(Fields<ConfirmationScreenViewModel>& fields) {
  using View = ConfirmationScreenViewModel;
  fields("titleText", &View::title_text_)("descriptionText", &View::description_text_);
  fields("buttonText", &View::button_text_)("confirmButton", &View::confirm_button_);
}

void ConfirmationScreenViewModel::OnStart() {
  const auto confirm = [this] {
    const Shared<ConfirmationScreenModel> model = Model();
    // Without a callback nothing is sent, so the dialog stays open; ConfirmCancelViewModel closes
    // in that case.
    if (model && model->on_confirm_clicked) confirm_button_->Send(model->on_confirm_clicked(), DialogResult::Ok);
  };
  confirm_button_->Clicked().Subscribe(confirm).AddTo(Lifetime());
}

void ConfirmationScreenViewModel::OnModelChanged() {
  title_text_->SetKeyOrText(Model()->title);
  description_text_->SetKeyOrText(Model()->description);
  button_text_->SetKeyOrText(Model()->button_text);
}

}  // namespace OrvikGames::Tamsic
