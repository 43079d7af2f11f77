/*
 * Checks when the backend is told that the game has come to the foreground, and which store
 * address is opened for a review. LifecycleTracking is shown on a stage with a recorded backend,
 * settings held in memory and a wall clock set by hand, so the seconds it reports can be worked
 * out exactly.
 */
#include "api/i_tamsic_api.h"
#include "foundation/lifecycle/lifecycle_tracking.h"
#include "foundation/lifecycle/platform_store_services.h"
#include "frontend/menu/i_local_notifications_service.h"
#include "support/log_book.h"
#include "support/memory_game_config.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;

struct Outside final : ITamsicApi, ILocalNotificationsService {
  Observable<Unit> Track(std::string_view event_id, const Json::Object& payload) override {
    events.push_back(Format("{0} {1}", event_id, Json(payload)));
    return answers;
  }
  // Hands the notification over once; asked again, it gives an empty text until a test sets
  // another.
  std::string NotificationAppOpenedFrom() override { return std::exchange(notification, ""); }

  std::vector<std::string> events;
  Subject<Unit> answers;
  std::string notification;
};

class LifecycleTrackingTest : public StageTest {
 protected:
  void Begin(bool has_api = true) {
    components_ = [](ComponentTypes& types) { types.Add<LifecycleTracking>(); };
    bindings_ = [this, has_api](Bindings& bindings) {
      bindings.Instance(&log_).As<IGameLogger>();
      bindings.Instance(&settings_).As<IGameConfig>();
      bindings.Instance(&outside_).As<ILocalNotificationsService>();
      // Without this binding the component has to manage with no backend at all.
      if (has_api) bindings.Instance(&outside_).As<ITamsicApi>();
    };
    Show("<LifecycleTracking/>");
    Client().SetWallClock(Instant::FromUnixSeconds(1000));
  }

  LogBook log_;
  MemoryGameConfig settings_;
  Outside outside_;
};

TEST_F(LifecycleTrackingTest, TheStartIsToldOnceTheSettingsSayWhenTheLastRunEnded) {
  settings_.stored.last_to_background_time = 400;
  Begin();
  Client().SetPaused(true);
  // Pausing and resuming before the settings are loaded must neither be told nor overwrite the
  // stored 400. So the start is reported with 1000 - 400 = 600 s once they are there, and the
  // stored time is then cleared to 0.
  Client().SetPaused(false);
  EXPECT_THAT(outside_.events, IsEmpty());
  settings_.Load();
  EXPECT_THAT(outside_.events, ElementsAre(R"(foreground {"from_notification":false,"time_since_foreground":600})"));
  EXPECT_EQ(settings_.current.last_to_background_time, 0);

  EXPECT_TRUE(outside_.answers.HasObservers());
  // Destroying the component drops the open request and stores the present time, 1000, as the end
  // of this run.
  Object("canvas").Destroy();
  EXPECT_FALSE(outside_.answers.HasObservers());
  EXPECT_EQ(settings_.current.last_to_background_time, 1000);
}

TEST_F(LifecycleTrackingTest, ComingBackIsToldWithTheTimeAwayAlsoAfterARequestHasFailed) {
  settings_.Load();
  Begin();
  // The first request fails, which is logged; the return must still be told, with 1125 - 1000 =
  // 125 s away.
  outside_.answers.OnError(std::make_exception_ptr(std::runtime_error("offline")));
  EXPECT_THAT(log_.Take(), ElementsAre(HasSubstr("offline")));
  Client().SetPaused(true);
  Client().SetWallClock(Instant::FromUnixSeconds(1125));
  outside_.notification = "17";
  Client().SetPaused(false);
  EXPECT_THAT(outside_.events, ElementsAre(EndsWith(R"(:false,"time_since_foreground":0})"),
                                           EndsWith(R"(:true,"time_since_foreground":125})")));
}

TEST_F(LifecycleTrackingTest, WithoutABackendItOnlyLogs) {
  settings_.Load();
  Begin(false);
  EXPECT_THAT(log_.Take(LogLevel::Info), ElementsAre(HasSubstr("notificationAppOpenedFrom: \"\"")));
}

TEST(PlatformStoreService, OpensAnAddressThatTheLinkOpenerAccepts) {
  std::string opened;
  // The text stays empty unless the opener passes the address on to this function.
  const LinkOpener links([&](const std::string& address) { opened = address; });
  PlatformStoreServiceGoogle store;
  store.Initialise(links);
  store.OpenMarketplaceForReview();
  EXPECT_EQ(opened, "market://details?id=games.orvik.tamsic.android");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
