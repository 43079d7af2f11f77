/*
 * Stands between the game and the device's notifications: callers send, cancel and list reminders
 * through the interface, while the class reaches the device, the push registration and the planned
 * reminders through its needs. PlayerReminders in turn needs the interface implemented here, so
 * the two sides depend on each other and the order in which they start matters. Whatever it
 * subscribes to is gathered in one member and ends with Dispose.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "frontend/reminders/i_local_notifications_service.h"

namespace OrvikGames::Tamsic {

class GameNotificationsProvider;
class IConfigService;
class IGameNotificationsPlatform;
class ILocalNotifications;
class Lifecycle;
class PlayerReminders;
class PushRegistration;
class TextTables;
struct NotificationChannel;

class LocalNotificationsService final : public ILocalNotificationsService, public IDisposable, public HasNeeds {
 public:
  void Initialise() override;
  bool Initialised() const override { return is_initialised_; }
  bool AllowScheduling() const override;
  std::vector<PendingNotification> PendingNotifications() const override;

  void SendNotification(LocalNotificationId id, const std::string& title, const std::string& body,
                        Instant delivery_time, std::optional<Duration> time_after_close_override) override;
  void CancelNotification(LocalNotificationId id) override;
  void CancelAllNotifications() override;

  Routine RequestPermissions(std::function<void(bool is_granted)> result) override;
  bool HasPermissionBeenRequested() const override;
  std::string NotificationAppOpenedFrom() override;

  // Ends the subscriptions and nothing more: the flag behind Initialised() keeps its value, and no
  // notification is cancelled here.
  void Dispose() override { subscriptions_.Dispose(); }

 private:
  // Its name and its description are texts whose keys begin alike.
  NotificationChannel ChannelOf(const char* id, const std::string& texts) const;
  void OnApplicationFocus(bool has_focus);
  Routine AskPlayer(std::function<void(bool is_granted)> result);

  Need<GameNotificationsProvider> provider_{this};
  Need<PushRegistration> push_{this};
  Need<PlayerReminders> planned_{this};
  Need<ILocalNotifications> device_{this};
  // May be absent, unlike the other needs, so it has to be tested before use.
  OptionalNeed<IGameNotificationsPlatform> platform_{this};
  Need<Lifecycle> lifecycle_{this};
  Need<IConfigService> config_{this};
  Need<const TextTables> texts_{this};

  bool is_initialised_ = false;
  // Declared last, so it is destroyed first, while the needs that a callback may use still exist.
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
