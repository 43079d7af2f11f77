/*
 * Draws a panel that shows the state of the notification service and sends test notifications
 * through it. Each call reads the pending list once, prints it, and then handles the buttons, so
 * what a button changes appears with the next call. The panel keeps nothing of its own except the
 * chosen number of minutes, which is static and so outlives each call.
 */
#include "notification_cheats.h"

#include <cmath>

#include "engine/devgui/dev_gui.h"
#include "engine/loop/clock.h"
#include "engine/text/format.h"
#include "frontend/reminders/i_local_notifications_service.h"

namespace OrvikGames::Tamsic {
namespace {

std::string MomentOf(const PendingNotification& pending) {
  // The wait after closing goes first: when it is set, the delivery time is not what decides and
  // would mislead here.
  if (const std::optional<Duration> wait = pending.time_after_close_override) {
    return Format("Close  +{0} Seconds", Seconds(*wait));
  }
  return Instant::FromUnixSeconds(pending.delivery_time.UnixSeconds()).ToLocalText();
}

}  // namespace

void NotificationCheats::CheatUI(ILocalNotificationsService& notifications, const Clock& clock, DevGui& gui) {
  // Both minute buttons send under Test00, so a second press replaces the first test instead of
  // adding another.
  const auto test_in = [&](int minutes) {
    notifications.SendNotification(LocalNotificationId::Test00, Format("{0} Min Test", minutes),
                                   Format("Debug menu {0} min test!", minutes),
                                   clock.Now() + std::chrono::minutes(minutes));
  };
  const std::vector<PendingNotification> all = notifications.PendingNotifications();
  gui.Label(Format("Permission Requested: {0}", notifications.HasPermissionBeenRequested()));
  gui.Label(Format("Pending Notifications: {0}", all.size()));
  for (const PendingNotification& pending : all) {
    gui.Label(Format("[{0}]\n   -> {1}", NameOf(pending.id), MomentOf(pending)));
  }
  if (gui.Button("Cancel All")) notifications.CancelAllNotifications();
  if (gui.Button("1 Min Test")) test_in(1);
  if (gui.Button("10 Seconds Since closed!")) {
    notifications.SendNotification(LocalNotificationId::Test01, "After closed!",
                                   "This is 0 seconds since the app closed test!", clock.Now(), 10s);
  }
  // Rounding keeps the stored value whole, so the label and the cast below agree: 7.6 is kept as 8
  // and sends a test for 8 minutes.
  minutes_ = std::round(gui.Slider("Minutes", minutes_, 1, 60));
  // The suffix keeps this label apart from the fixed button's when the slider stands at 1.
  if (gui.Button(Format("{0} Min Test##slider", minutes_))) test_in(static_cast<int>(minutes_));
}

}  // namespace OrvikGames::Tamsic
