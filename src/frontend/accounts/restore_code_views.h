#pragma once

#include "foundation/views/view_model.h"

#include "account_models.h"

namespace OrvikGames::Tamsic {

class Button;
class CopyButton;
class InputField;
class LocalisedText;
class RequestButton;

// A code to be written down.
class RestoreTokenViewModel final : public ViewModelOf<RestoreTokenModel> {
 public:
  static void Describe(Fields<RestoreTokenViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> token_text_;
  Ref<CopyButton> copy_button_;
};

// Where such a code is made, and entered. What has been entered stays until it has led to an account: the player may
// need to correct one letter of many.
class UserAccountRestorationViewModel final : public ViewModelOf<UserAccountRestorationModel> {
 public:
  static void Describe(Fields<UserAccountRestorationViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override {}
  void Restore();

  Ref<InputField> token_input_field_;
  Ref<Button> create_link_button_;
  Ref<RequestButton> restore_button_;
};

}  // namespace OrvikGames::Tamsic
