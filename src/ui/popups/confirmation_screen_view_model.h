/*
 * Declares the view of a ConfirmationScreenModel: three texts that follow the model, and one
 * button that sends its request and closes the dialog with Ok.
 */
#pragma once

#include "foundation/views/view_model.h"
#include "ui/popups/confirmation_models.h"

namespace OrvikGames::Tamsic {

class LocalisedText;
class RequestButton;

class ConfirmationScreenViewModel final : public ViewModelOf<ConfirmationScreenModel> {
 public:
  static void Describe(Fields<ConfirmationScreenViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<LocalisedText> title_text_, description_text_, button_text_;
  Ref<RequestButton> confirm_button_;
};

}  // namespace OrvikGames::Tamsic
