/*
 * Stands between the game and the device for local notifications, and brings the pieces up in
 * order: channels, push, focus, the scheduling switch, planned reminders. The pending list lives
 * in the provider, to which this class forwards. Sending, cancelling and asking for permission do
 * nothing before Initialise().
 */
#include "local_notifications_service.h"

#include <utility>

#include "engine/device/lifecycle.h"
#include "engine/device/local_notifications.h"
#include "engine/localisation/text_tables.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/text/format.h"
#include "foundation/config/switches.h"
#include "platform/i_game_notifications_platform.h"

#include "channel_ids.h"
#include "game_notifications_provider.h"
#include "player_reminders.h"
#include "push_registration.h"

namespace OrvikGames::Tamsic {

void LocalNotificationsService::Initialise() {
  // A second call returns here. The flag is already up when planned_->Initialise() runs below, so
  // that anything sent from there passes the checks of this class.
  if (std::exchange(is_initialised_, true)) return;
  device_->AddChannel(ChannelOf(ChannelIds::misc, "ANDROID_NOTIFICATION_CHANNEL_MISC"));
  device_->AddChannel(ChannelOf(ChannelIds::campaigns, "ANDROID_NOTIFICATION_CHANNEL_CAMPAIGN"));
  push_->Initialise();
  // The last run may have left some reminders, and the player may have left during the launch.
  OnApplicationFocus(lifecycle_->IsFocused());
  // Reports later changes only; the state at launch was applied just before.
  lifecycle_->OnFocused([this](bool has_focus) { OnApplicationFocus(has_focus); }).AddTo(subscriptions_);
  // Follows the switch for as long as the subscription lasts, so a change during a run reaches the
  // provider too.
  IsSwitchedOn(*config_, "/frontend/allowNotifications")
      .Subscribe([this](bool is_allowed) { provider_->SetAllowScheduling(is_allowed); })
      .AddTo(subscriptions_);
  planned_->Initialise();
}

NotificationChannel LocalNotificationsService::ChannelOf(const char* id, const std::string& texts) const {
  const auto text = [&](const char* part) {
    // "ANDROID_NOTIFICATION_CHANNEL_MISC" gives the keys ending in "_MISC_NAME" and "_MISC_DESC".
    // A missing text becomes empty instead of showing the key.
    const std::string* const found = texts_->Find(texts + part);
    return found ? *found : std::string();
  };
  return {.id = id, .name = text("_NAME"), .description = text("_DESC"), .importance = 4, .lock_screen_visibility = 1};
}

void LocalNotificationsService::OnApplicationFocus(bool has_focus) {
  provider_->OnApplicationFocus(has_focus);
  if (has_focus) push_->ReportOpener();
}

bool LocalNotificationsService::AllowScheduling() const {
  return provider_->AllowScheduling();
}

std::vector<PendingNotification> LocalNotificationsService::PendingNotifications() const {
  return provider_->PendingNotifications();
}

void LocalNotificationsService::SendNotification(LocalNotificationId id, const std::string& title,
                                                 const std::string& body, Instant delivery_time,
                                                 std::optional<Duration> time_after_close_override) {
  // What comes too early is dropped, not queued, so the sender has to send it again.
  if (is_initialised_) provider_->SendNotification({id, title, body, delivery_time, time_after_close_override});
}

void LocalNotificationsService::CancelNotification(LocalNotificationId id) {
  if (is_initialised_) provider_->CancelNotification(id);
}

void LocalNotificationsService::CancelAllNotifications() {
  if (is_initialised_) provider_->CancelAllNotifications();
}

Routine LocalNotificationsService::RequestPermissions(std::function<void(bool is_granted)> result) {
  // Before Initialise() the routine is empty and `result` is not called.
  return is_initialised_ ? AskPlayer(std::move(result)) : Routine();
}

// Takes the callback by value, so that the coroutine still owns it after waiting for the player.
Routine LocalNotificationsService::AskPlayer(std::function<void(bool is_granted)> result) {
  // With no platform to ask, the answer is an immediate refusal, and `result` is still called.
  if (!platform_) {
    result(false);
    co_return;
  }
  LastValueSubject<bool> answer;
  const Observer<bool> player = answer.AsObserver();
  // Captures a copy of the observer and not a reference to `answer`, which lives only as long as
  // this coroutine.
  platform_->RequestPermission([player](bool is_granted) { player.Yield(is_granted); });
  const bool is_granted = co_await answer;
  result(is_granted);
}

bool LocalNotificationsService::HasPermissionBeenRequested() const {
  // Says yes when there is nobody to ask, so that a caller who checks this first does not put the
  // question.
  return !is_initialised_ || !platform_ || platform_->HasPermissionBeenRequested();
}

// The launch asks before anything else has begun. If it heard nothing, the next return would be taken for the one that
// the notification has brought about.
std::string LocalNotificationsService::NotificationAppOpenedFrom() {
  return platform_ ? ToText(platform_->NotificationAppOpenedFrom()) : std::string();
}

}  // namespace OrvikGames::Tamsic
