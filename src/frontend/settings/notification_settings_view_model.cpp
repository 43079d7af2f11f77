/*
 * Shows a button that asks for permission to send notifications, as long as that has not been
 * asked before, the configuration switch is on and the service allows scheduling. The switch is
 * followed while the component is enabled, and each value of it works out the button's state
 * again.
 */
#include "notification_settings_view_model.h"

#include "engine/controls/button.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/config/switches.h"
#include "foundation/logging/i_game_logger.h"
#include "frontend/reminders/i_local_notifications_service.h"

namespace OrvikGames::Tamsic {

void NotificationSettingsViewModel::Describe(Fields<NotificationSettingsViewModel>& fields) {
  fields("platformNotificationsButton", &NotificationSettingsViewModel::platform_notifications_button_);
}

void NotificationSettingsViewModel::OnEnable() {
  const auto offer = [this](bool is_offered) {
    const bool can_ask = !notifications_->HasPermissionBeenRequested();
    // AllowScheduling() is not called while the switch is off.
    const bool is_allowed = is_offered && notifications_->AllowScheduling();
    platform_notifications_button_->Object().SetActive(can_ask && is_allowed);
    platform_notifications_button_->SetInteractable(can_ask);
  };
  IsSwitchedOn(*config_service_, "/frontend/allowNotificationsSettingsOption").Subscribe(offer).AddTo(EnablePeriod());
}

void NotificationSettingsViewModel::OnStart() {
  platform_notifications_button_->Clicked()
      .Subscribe([this] { Routines().Start(RequestPermissions()); })
      .AddTo(Lifetime());
}

Routine NotificationSettingsViewModel::RequestPermissions() {
  // Done before the wait, so that a second press cannot start a second request. Only the next run
  // of the offer in OnEnable() can make the button usable again, and only if no request is on
  // record by then.
  platform_notifications_button_->SetInteractable(false);
  const std::function<void(bool)> log = [this](bool is_granted) {
    logger_->InfoFormat("Notifications Permission Settings: {0}", is_granted ? "True" : "False");
  };
  co_await notifications_->RequestPermissions(log);
}

}  // namespace OrvikGames::Tamsic
