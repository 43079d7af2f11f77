/*
 * Runs the dialog that comes before the device's own question about notifications. "Yes" starts a
 * routine that asks for the permission, waits for the end of that and closes the dialog with Ok;
 * "Ask later" closes it with Abort and asks nothing. Both subscriptions are made once in OnStart()
 * and tied to the lifetime of the component.
 */
#include "allow_notifications_ios_view_model.h"

#include "engine/controls/button.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "foundation/logging/i_game_logger.h"
#include "frontend/reminders/i_local_notifications_service.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {

void AllowNotificationsIosViewModel::Describe(Fields<AllowNotificationsIosViewModel>& fields) {
  using View = AllowNotificationsIosViewModel;
  fields("yesButton", &View::yes_button_)("asklaterButton", &View::asklater_button_);
}

// An answer that was still awaited when the dialog was hidden is no longer.
void AllowNotificationsIosViewModel::OnEnable() {
  yes_button_->SetInteractable(true);
}

void AllowNotificationsIosViewModel::OnStart() {
  SubscribeToYesButton();
  SubscribeToAskLaterButton();
}

void AllowNotificationsIosViewModel::SubscribeToYesButton() {
  if (!yes_button_)
    return logger_->Error("IosNotificationsViewModel::SubscribeToYesButton - No 'Yes' button assigned!");
  yes_button_->Clicked().Subscribe([this] { Routines().Start(RequestPermissions()); }).AddTo(Lifetime());
}

void AllowNotificationsIosViewModel::SubscribeToAskLaterButton() {
  if (!asklater_button_)
    return logger_->Error("IosNotificationsViewModel::SubscribeToAskLaterButton - No 'Ask later' button assigned!");
  asklater_button_->Clicked()
      .Subscribe([this] { DialogContentRoot::Close(Object(), DialogResult::Abort); })
      .AddTo(Lifetime());
}

Routine AllowNotificationsIosViewModel::RequestPermissions() {
  // Off while the request is running, so that a second press cannot start a second routine.
  yes_button_->SetInteractable(false);
  const std::function<void(bool)> log = [this](bool is_granted) {
    logger_->InfoFormat("Notifications Permsission: {0}", is_granted ? "True" : "False");
  };
  co_await notifications_->RequestPermissions(log);
  // Ok means that the question was put, not that the player agreed: a refusal only reaches the
  // log.
  DialogContentRoot::Close(Object(), DialogResult::Ok);
}

}  // namespace OrvikGames::Tamsic
