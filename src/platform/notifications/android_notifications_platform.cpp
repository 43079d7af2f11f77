/*
 * Connects push messaging and the activity's intent to the game's notification interface. On
 * initialisation the phone's dependencies are checked first, and only if they are there is a token
 * requested and published through push_token_; a failure of either step ends in the log. The two
 * queries about what opened the app do not depend on that, but both concern the current intent, so
 * their order can matter.
 */
#include "android_notifications_platform.h"

#include "engine/device/local_notifications.h"
#include "engine/log/log.h"
#include "engine/reactive/reactive.h"
#include "engine/text/format.h"
#include "foundation/logging/i_game_logger.h"
#include "platform/i_android.h"
#include "platform/i_push_messaging.h"

namespace OrvikGames::Tamsic {

void AndroidNotificationsPlatform::OnInitialise() {
  const auto begin = [this](bool are_available) {
    if (are_available) return RequestToken();
    logger_->Error("AndroidNotificationsPlatform: The phone lacks what push messages need.");
  };
  const auto on_error = [this](const std::exception_ptr& error) {
    logger_->ErrorFormat("AndroidNotificationsPlatform: No push messages on this phone. {0}", error);
  };
  (messaging_->CheckDependencies() | ObserveOnMainThread()).Subscribe(begin, on_error).AddTo(subscriptions_);
}

// Whoever knows the token can write to the player, so it stays out of the log.
void AndroidNotificationsPlatform::RequestToken() {
  messaging_->SetAnalyticsCollection(true);
  const auto publish = [this](const std::string& token) {
    logger_->Info("AndroidNotificationsPlatform: Received a push token.");
    push_token_.OnNext({.service_name = "FCM", .device_token = token});
  };
  const auto on_error = [this](const std::exception_ptr& error) {
    logger_->ErrorFormat("AndroidNotificationsPlatform: Received no push token. {0}", error);
  };
  (messaging_->GetToken() | ObserveOnMainThread()).Subscribe(publish, on_error).AddTo(subscriptions_);
}

std::optional<int> AndroidNotificationsPlatform::NotificationAppOpenedFrom() {
  const std::optional<int> id = device_->LastOpener();
  Log::InfoFormat("AndroidNotificationsPlatform.NotificationAppOpenedFrom - notificationIntent.Id: {0}",
                  id ? ToText(*id) : "null");
  // Without an id the intent is left alone, so PushNotificationAppOpenedFrom() can still read it.
  if (id) ClearIntent();
  return id;
}

// The phone would name the same notification again at each return.
void AndroidNotificationsPlatform::ClearIntent() {
  const Shared<IAndroidObject> nothing = android_->Create("android.content.Intent", {});
  // The argument is an object, so the plain half of its AndroidValue stays empty.
  android_->CurrentActivity()->Call("setIntent", {{{}, nothing}});
}

std::optional<PushNotificationData> AndroidNotificationsPlatform::PushNotificationAppOpenedFrom() {
  // After ClearIntent() this is the blank intent, which carries no extras, so no push message is
  // found.
  const AndroidValue intent = android_->CurrentActivity()->Call("getIntent");
  // Without an intent object the value itself is passed on, so that the one check for a missing id
  // below covers this case too.
  const AndroidValue extra = intent.object ? intent.object->Call("getStringExtra", {{"google.message_id"}}) : intent;
  const std::string* const id = extra.plain.AsText();
  Log::InfoFormat("AndroidNotificationsPlatform.PushNotificationAppOpenedFrom - google.message_id: {0}",
                  id ? *id : "null");
  // An empty id counts as none, just like a missing one.
  if (!id || id->empty()) return {};
  return PushNotificationData{.push_notification_id = *id, .push_notification_text = {}};
}

}  // namespace OrvikGames::Tamsic
