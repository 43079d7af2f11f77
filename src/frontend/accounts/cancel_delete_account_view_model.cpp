/*
 * Shows the time left until an account is deleted, and passes a press of the cancel button on to
 * the model. The button is connected once, at the start; the deadline is set again with each
 * model.
 */
#include "cancel_delete_account_view_model.h"

#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "ui/controls/localised_countdown.h"

namespace OrvikGames::Tamsic {

void CancelDeleteAccountViewModel::Describe(Fields<CancelDeleteAccountViewModel>& fields) {
  fields("countdown", &CancelDeleteAccountViewModel::countdown_);
  fields("cancelButton", &CancelDeleteAccountViewModel::cancel_button_);
}

void CancelDeleteAccountViewModel::OnStart() {
  Forward(cancel_button_->Clicked(), &CancelDeleteAccountModel::on_cancel_clicked);
}

void CancelDeleteAccountViewModel::OnModelChanged() {
  countdown_->SetDeadline(Model()->scheduled_deletion_time, /*use_network_time=*/false);
}

}  // namespace OrvikGames::Tamsic
