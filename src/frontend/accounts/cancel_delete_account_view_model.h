/*
 * Declares the view that counts down to the deletion of an account and has a button to cancel it,
 * both served by a CancelDeleteAccountModel.
 */
#pragma once

#include "foundation/views/view_model.h"
#include "frontend/accounts/i_account_deletion_service.h"

namespace OrvikGames::Tamsic {

class Button;
class LocalisedCountdown;

class CancelDeleteAccountViewModel final : public ViewModelOf<CancelDeleteAccountModel> {
 public:
  static void Describe(Fields<CancelDeleteAccountViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<LocalisedCountdown> countdown_;
  Ref<Button> cancel_button_;
};

}  // namespace OrvikGames::Tamsic
