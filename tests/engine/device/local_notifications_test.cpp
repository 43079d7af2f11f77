/*
 * Checks notifications that are written to the log when they fall due. Time is set by hand:
 * LogAfter moves it on, runs one frame of the loop and returns what was logged meanwhile, so hours
 * pass at once.
 */
#include "engine/device/local_notifications.h"

#include <gtest/gtest.h>

#include "engine/log/log.h"
#include "engine/loop/main_loop.h"
#include "engine/time/manual_time.h"

namespace OrvikGames::Tamsic {
namespace {

class LoggedNotificationsTest : public testing::Test {
 protected:
  int Schedule(std::optional<int> id, Duration in, std::string text) {
    return notifications_.Schedule({.id = id, .title = "Game", .text = std::move(text), .time = time_->Now() + in});
  }
  std::string LogAfter(Duration span) {
    std::string heard;
    const Subscription log = Log::Listen([&](const LogMessage& message) { heard += message.text + "\n"; });
    time_->Advance(span);
    loop_.RunFrame();
    return heard;
  }

  // The order matters: the loop is built from the time and the notifications from the loop.
  const Shared<ManualTime> time_ = std::make_shared<ManualTime>();
  MainLoop loop_{time_};
  LoggedNotifications notifications_{loop_};
};

TEST_F(LoggedNotificationsTest, ShowsEachOnceAtItsTimeUnlessItIsReplacedOrCancelled) {
  Schedule(3, 1h, "Your pack is ready.");
  // The same id replaces the earlier notification along with its time, so nothing comes after the
  // first hour.
  Schedule(3, 2h, "Your packs are ready.");
  Schedule(4, 2h, "Never shown.");
  notifications_.Cancel(4);
  EXPECT_EQ(LogAfter(1h), "");
  EXPECT_EQ(LogAfter(1h), "Notification 3: Game: Your packs are ready.\n");
  EXPECT_EQ(LogAfter(1h), "");
  Schedule(3, 1h, "Never shown.");
  notifications_.CancelAll();
  EXPECT_EQ(LogAfter(1h), "");
}

TEST_F(LoggedNotificationsTest, FindsAnIdForThoseWithoutOneAndTellsWhoListens) {
  Schedule(1, 1h, "one");
  const int id = Schedule({}, 1h, "two");
  EXPECT_NE(id, 1);
  std::string shown;
  const Subscription listener = notifications_.OnShown([&](const LocalNotification& notification) {
    shown += notification.text + std::to_string(*notification.id);
    // Both are due in the same frame. Cancelling from within the first must still stop the second,
    // so "two" never arrives.
    notifications_.CancelAll();
  });
  LogAfter(1h);
  EXPECT_EQ(shown, "one1");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
