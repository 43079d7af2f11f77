/*
 * Measures how long the player was away and reports it to the backend. Going to the background
 * stores the time in the settings; coming back takes it out, works out the difference and sends it
 * with the notification, if any, that opened the app.
 */
#include "lifecycle_tracking.h"

#include "api/i_tamsic_api.h"
#include "engine/reactive/timing.h"
#include "foundation/helpers/date_utility.h"
#include "foundation/logging/i_game_logger.h"
#include "frontend/reminders/i_local_notifications_service.h"
#include "game/settings/i_game_config.h"

namespace OrvikGames::Tamsic {

void LifecycleTracking::OnPause(bool paused) {
  // A pause before the settings have loaded cancels the pending report, and a second resume
  // replaces it.
  waiting_for_settings_.Clear();
  if (paused) return ToBackground();
  // They hold the time at which the last run ended.
  waiting_for_settings_.SubscribeTo(game_config_->Loaded(), [this] { ToForeground(); });
}

void LifecycleTracking::ToBackground() {
  logger_->Info("LifecycleTracking: App paused.");
  game_config_->Change().last_to_background_time = DateUtility::ToEpochTime(clock_->Now());
}

void LifecycleTracking::ToForeground() {
  // Taking the time out leaves zero behind, so no absence is counted twice. Left at 1000 and back
  // at 1090 gives 90; with nothing stored the result is 0.
  const std::int64_t left_at = std::exchange(game_config_->Change().last_to_background_time, 0);
  const std::int64_t seconds_away = left_at == 0 ? 0 : DateUtility::ToEpochTime(clock_->Now()) - left_at;
  const std::string notification = local_notifications_->NotificationAppOpenedFrom();
  const bool from_notification = !notification.empty();
  logger_->InfoFormat(
      "LifecycleTracking: App resumed. notificationAppOpenedFrom: \"{0}\", fromNotification: {1}, "
      "timeSinceLastInForeground: {2}",
      notification, from_notification, seconds_away);
  if (!api_) return;
  const Json::Object payload = {{"from_notification", from_notification}, {"time_since_foreground", seconds_away}};
  const auto on_error = [this](const std::exception_ptr& error) {
    // A lost report is only logged, and not sent again.
    logger_->WarningFormat("LifecycleTracking: The backend was not told. {0}", error);
  };
  (api_->Track("foreground", payload) | ObserveOnMainThread()).Subscribe([] {}, on_error).AddTo(Lifetime());
}

}  // namespace OrvikGames::Tamsic
