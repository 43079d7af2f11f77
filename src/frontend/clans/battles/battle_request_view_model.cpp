/*
 * Shows the dialog that waits for an answer to an invitation, and passes the cancel click on to
 * the model. The click is wired once at the start, while visibility and countdown are set anew
 * whenever the model changes.
 */
#include "battle_request_view_model.h"

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "ui/controls/localised_timestamp.h"

namespace OrvikGames::Tamsic {

void BattleRequestViewModel::Describe(Fields<BattleRequestViewModel>& fields) {
  fields("requestDialog", &BattleRequestViewModel::request_dialog_);
  fields("requestCountdown", &BattleRequestViewModel::request_countdown_);
  fields("requestCancelButton", &BattleRequestViewModel::request_cancel_button_);
}

void BattleRequestViewModel::OnStart() {
  Forward(request_cancel_button_->Clicked(), &BattleRequestModel::on_cancel_clicked);
}

void BattleRequestViewModel::OnModelChanged() {
  const BattleRequestModel& request = *Model();
  request_dialog_->SetActive(request.is_open);
  // Hidden without a deadline, and the optional is read only when it holds one.
  request_countdown_->Object().SetActive(request.deadline.has_value());
  if (request.deadline) request_countdown_->SetTimestamp(*request.deadline);
}

}  // namespace OrvikGames::Tamsic
