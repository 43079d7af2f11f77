/*
 * Shows a restore code with a button to copy it, and lets the player enter one or ask for a new
 * one. The restore button and the submit of the input field both end in Restore(), which trims the
 * text and hands it to the model. The button is switched on and off as the text changes.
 */
#include "restore_code_views.h"

#include "engine/controls/button.h"
#include "engine/controls/input_field.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/text/split.h"
#include "foundation/texts/localised_text.h"
#include "ui/popups/copy_button.h"
#include "ui/popups/request_button.h"

namespace OrvikGames::Tamsic {

void RestoreTokenViewModel::Describe(Fields<RestoreTokenViewModel>& fields) {
  fields("tokenText", &RestoreTokenViewModel::token_text_)("copyButton", &RestoreTokenViewModel::copy_button_);
}

void RestoreTokenViewModel::OnModelChanged() {
  token_text_->SetUnlocalisedText(Model()->restore_token);
  copy_button_->SetText(Model()->restore_token);
}

void UserAccountRestorationViewModel::Describe(Fields<UserAccountRestorationViewModel>& fields) {
  using View = UserAccountRestorationViewModel;
  fields("tokenInputField", &View::token_input_field_);
  fields("createLinkButton", &View::create_link_button_)("restoreButton", &View::restore_button_);
}

void UserAccountRestorationViewModel::OnStart() {
  Forward(create_link_button_->Clicked(), &UserAccountRestorationModel::on_create_link);
  restore_button_->Clicked().Subscribe([this] { Restore(); }).AddTo(Lifetime());
  // The keyboard of a phone may cover the button.
  token_input_field_->Submitted().Subscribe([this] { Restore(); }).AddTo(Lifetime());
  // StartWith also runs this for the text that is there at the start, before any change. A text of
  // blanks is trimmed to nothing and disables the button.
  const auto allow = [this](const std::string& text) { restore_button_->SetInteractable(!Trim(text).empty()); };
  (token_input_field_->Changed() | StartWith(token_input_field_->GetText())).Subscribe(allow).AddTo(Lifetime());
}

void UserAccountRestorationViewModel::Restore() {
  const std::string code(Trim(token_input_field_->GetText()));
  // A submit from the keyboard does not pass through the button, so an empty text has to be caught
  // here too.
  if (code.empty()) return;
  restore_button_->Send(Model()->on_restore(code) | Do([this](Unit) { token_input_field_->SetText(""); }),
                        DialogResult::Ok);
}

}  // namespace OrvikGames::Tamsic
