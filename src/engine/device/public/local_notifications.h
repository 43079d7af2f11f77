#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "engine/lifetime/listeners.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class MainLoop;

// A kind of notifications, which the player can switch off in the settings of the device.
struct NotificationChannel {
  std::string id, name, description;
  int importance = 3;              // as phones count it: 0 shows nothing, 2 makes no sound, 3 does, 4 pops up
  int lock_screen_visibility = 0;  // -1 hides it there, 0 hides its content, 1 shows all
  bool may_disturb = false;        // also when the player wants to be left alone
  bool shows_badge = true, vibrates = true, has_lights = false;
};

struct LocalNotification {
  std::optional<int> id;
  std::string channel, title, text;
  std::string small_icon, large_icon;  // by their names among the icons of the program
  Instant time;
  std::optional<int> badge;  // the number on the program's icon
};

// Messages that the device shows when their time comes, whether the program runs or not.
class ILocalNotifications {
 public:
  virtual ~ILocalNotifications() = default;

  virtual void AddChannel(const NotificationChannel& channel) = 0;

  // Takes the place of the one with the same id. Returns the id, a new one if the notification has none.
  virtual int Schedule(LocalNotification notification) = 0;
  virtual void Cancel(int id) = 0;
  virtual void CancelAll() = 0;
  // Takes back what is already shown.
  virtual void Dismiss(int id) = 0;
  virtual void DismissAll() = 0;

  // Hears of those that are shown while the program runs.
  virtual Subscription OnShown(std::function<void(const LocalNotification&)> listener) = 0;
  // The id of the one whose touch has opened the program.
  virtual std::optional<int> LastOpener() const = 0;
};

// For desktops: while the program runs, the log tells what a phone would show.
class LoggedNotifications final : public ILocalNotifications {
 public:
  explicit LoggedNotifications(MainLoop& loop) : loop_(loop) {}

  void AddChannel(const NotificationChannel&) override {}
  int Schedule(LocalNotification notification) override;
  void Cancel(int id) override { scheduled_.erase(id); }
  void CancelAll() override { scheduled_.clear(); }
  void Dismiss(int) override {}
  void DismissAll() override {}
  Subscription OnShown(std::function<void(const LocalNotification&)> listener) override {
    return listeners_.Add(std::move(listener));
  }
  std::optional<int> LastOpener() const override { return {}; }

 private:
  void Show(const LocalNotification& notification);

  MainLoop& loop_;
  std::map<int, Subscription> scheduled_;
  Listeners<const LocalNotification&> listeners_;
};

}  // namespace OrvikGames::Tamsic
