/*
 * Drives the tracking component through pausing, resuming and destruction, and checks which events
 * reach the backend and which time lands in the settings. Begin installs the fakes, shows the
 * component and logs in, and Events then reads the tracked events back from the requests that were
 * sent. The settings may be loaded before or after Begin, and that order decides when the start is
 * told.
 */
#include "startup/lifecycle_tracking.h"

#include "api/install.h"
#include "foundation/install.h"
#include "support/api_client.h"
#include "support/container_of.h"
#include "support/fake_http.h"
#include "support/fake_reminders.h"
#include "support/log_book.h"
#include "support/memory_game_config.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;

class LifecycleTrackingTest : public StageTest {
 protected:
  // Without the API it stops after setting the clock, since there is no provider to log in with.
  // The clock then stands at 1000, from which the tests derive their times.
  void Begin(bool has_api = true) {
    install_ = [this, has_api](Installation& game) {
      InstallFoundation(game);
      if (has_api) InstallApi(game);
      game.Components<LifecycleTracking>();
      game.Instance(&log_).As<IGameLogger>();
      game.Instance(&settings_).As<IGameConfig>();
      game.Instance(&notifications_).As<ILocalNotificationsService>();
      game.Instance(&http_).As<IHttpClient>();
    };
    Show("<LifecycleTracking/>");
    Client().SetWallClock(Instant::FromUnixSeconds(1000));
    if (!has_api) return;
    Client().Get<IApiProvider>().SetAPIRoot("http://backend");
    const Recording login(Client().Get<IApiProvider>().Login("", std::nullopt));
    // The login must be the latest request here, because the answer goes to whatever was sent
    // last.
    http_.sent.back().Admit("account", "ticket");
  }

  std::vector<std::string> Events() const {
    std::vector<std::string> events;
    for (const FakeHttp::Exchange& exchange : http_.sent) {
      // The login body carries no event id, so it parses to an empty one and is passed over.
      const auto event = FromJsonText<TrackRequest>(exchange.request.body);
      if (!event.event_id.empty()) events.push_back(Format("{0} {1}", event.event_id, Json(event.payload)));
    }
    return events;
  }

  LogBook log_;
  MemoryGameConfig settings_;
  FakeReminders notifications_;
  FakeHttp http_;
};

TEST_F(LifecycleTrackingTest, TheStartIsToldOnceTheSettingsSayWhenTheLastRunEnded) {
  // The clock says 1000 and the last run ended at 400, hence the 600 expected below.
  settings_.stored.last_to_background_time = 400;
  Begin();
  Client().SetPaused(true);
  Client().SetPaused(false);
  EXPECT_THAT(Events(), IsEmpty());
  settings_.Load();
  EXPECT_THAT(Events(), ElementsAre(R"(foreground {"from_notification":false,"time_since_foreground":600})"));
  EXPECT_EQ(settings_.current.last_to_background_time, 0);

  EXPECT_TRUE(http_.sent.back().IsAwaited());
  // Destroying the object gives up the open request and stores the clock's 1000 as the time of
  // leaving.
  Object("canvas").Destroy();
  EXPECT_FALSE(http_.sent.back().IsAwaited());
  EXPECT_EQ(settings_.current.last_to_background_time, 1000);
}

TEST_F(LifecycleTrackingTest, ComingBackIsToldWithTheTimeAwayAlsoAfterARequestHasFailed) {
  settings_.Load();
  Begin();
  http_.sent.back().Refuse("offline");
  EXPECT_THAT(Client().TakeErrors(), ElementsAre(HasSubstr("offline")));
  EXPECT_THAT(log_.Take(), ElementsAre(HasSubstr("offline")));
  Client().SetPaused(true);
  // The pause began at 1000, so coming back at 1125 gives 125 seconds away.
  Client().SetWallClock(Instant::FromUnixSeconds(1125));
  notifications_.opener = "17";
  Client().SetPaused(false);
  EXPECT_THAT(Events(), ElementsAre(EndsWith(R"(:false,"time_since_foreground":0})"),
                                    EndsWith(R"(:true,"time_since_foreground":125})")));
}

TEST_F(LifecycleTrackingTest, WithoutABackendItOnlyLogs) {
  settings_.Load();
  Begin(false);
  EXPECT_THAT(log_.Take(LogLevel::Info), Contains(HasSubstr("notificationAppOpenedFrom: \"\"")));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
