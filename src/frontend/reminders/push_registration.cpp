#include "push_registration.h"

#include "api/i_message_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/in_app_messages.h"
#include "api/send_report.h"
#include "engine/reactive/reactive.h"
#include "platform/i_attribution_event_handler.h"
#include "platform/i_game_notifications_platform.h"

namespace OrvikGames::Tamsic {

void PushRegistration::Initialise() {
  if (!platform_) return;
  (platform_->PushNotificationToken() | Distinct())
      .Subscribe([this](const PushNotificationServiceToken& token) { Register(token); })
      .AddTo(subscriptions_);
}

// Each launch brings the token again, so a failure needs no other care.
void PushRegistration::Register(const PushNotificationServiceToken& token) {
  attribution_->UpdatePushToken(token.device_token);
  const RegisterPushNotificationsRequest request = {.service = token.service_name, .token = token.device_token};
  (api_->Messages().RegisterForPushNotifications(request) | Catch([](const std::exception_ptr&) {}))
      .Subscribe()
      .AddTo(subscriptions_);
}

// The phone names it for as long as the process lives, and the game may begin anew meanwhile.
void PushRegistration::ReportOpener() {
  static std::string last_opener;
  const std::optional<PushNotificationData> opener =
      platform_ ? platform_->PushNotificationAppOpenedFrom() : std::nullopt;
  if (!opener || opener->push_notification_id == last_opener) return;
  last_opener = opener->push_notification_id;
  SendReport(*api_, "opened_via_push_notification",
             {{"push_notification_id", opener->push_notification_id},
              {"push_notification_text", opener->push_notification_text}})
      .AddTo(subscriptions_);
}

}  // namespace OrvikGames::Tamsic
