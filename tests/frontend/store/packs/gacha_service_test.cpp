/*
 * Checks how player events are cleared at the backend: what is sent, when it is repeated and when
 * it stops. Answers are given by hand and the clock is moved in small steps, so each request can
 * be placed in time. Clearing outlives its caller, and an event cleared once is not sent again
 * even if later profiles list it.
 */
#include "frontend/store/packs/gacha_service.h"

#include "frontend/social/i_customisation_service.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr char clear[] = "/players/v4/me/clear-events", profile[] = "/players/v4/me/?fields=";

struct FakeCustomisations final : ICustomisationService {
  Observable<Unit> ShowEditCustomisationScreen() override { return {}; }
  Observable<Unit> RefreshCustomisations() override {
    ++refreshes;
    return Return(Unit());
  }
  Observable<std::string> GetDescription(const CustomisationItemId&) override { return {}; }

  int refreshes = 0;
};

class ClearingTest : public GameStateTest {
 protected:
  ClearingTest() {
    Bind<AwardReveals>(reveals_);
    Bind<ICustomisationService>(customisations_);
    service_ = services.Create<GachaService>();
  }

  // The paths that are asked for within this time.
  std::vector<std::string> RequestsIn(Duration span) {
    // Small steps let a timer that is set by an earlier one run within the same span.
    for (Duration passed = 0s; passed < span; passed += 50ms) Pass(50ms);
    return TakeRequests();
  }
  void Answer(const std::string& body) {
    Last().Answer(body);
    Pass();
  }

  AwardReveals reveals_;
  FakeCustomisations customisations_;
  Shared<IGachaService> service_;
};

TEST_F(ClearingTest, ComesToRestAlsoIfEveryNewProfileStillListsTheEvent) {
  // As the menu does with each profile.
  const auto work_through = [&](const Shared<const PlayerProfile>& latest) {
    // Asks for every listed event to be cleared with each profile. If the service did not remember
    // what it has sent, clearing and fetching would go round without end.
    std::vector<std::string> ids;
    for (const auto& event : latest->events) ids.push_back(event->id);
    service_->ClearPlayerEvents(ids, true).Subscribe().AddTo(bound);
  };
  repository.LatestPlayerProfile().Subscribe(work_through).AddTo(bound);
  const std::string listing = ProfileText(R"("events":[{"t":"xp-awarded","id":"a"},{"t":"xp-awarded","id":"b"}])");

  const Recording cleared(service_->ClearPlayerEvent("a", true));
  EXPECT_THAT(RequestsIn(1s), ElementsAre(clear));
  EXPECT_EQ(Last().request.body, R"({"eventsToClear":"a"})");
  Answer("{}");
  EXPECT_THAT(RequestsIn(1s), ElementsAre(profile));
  // The backend has confirmed the clearing, but the caller is told when the new profile has
  // arrived.
  EXPECT_FALSE(cleared.HasEnded());
  Answer(listing);
  EXPECT_TRUE(cleared.is_completed);
  EXPECT_EQ(customisations_.refreshes, 1);

  EXPECT_THAT(RequestsIn(1s), ElementsAre(clear));
  // The profile listed "a" and "b" again; "a" was dealt with already, so "b" goes out alone.
  EXPECT_EQ(Last().request.body, R"({"eventsToClear":"b"})");
  Answer("{}");
  EXPECT_THAT(RequestsIn(1s), ElementsAre(profile));
  Answer(listing);
  EXPECT_THAT(RequestsIn(10min), IsEmpty());
}

TEST_F(ClearingTest, GoesOnUntilTheBackendHasHeardOfItButLessAndLessOften) {
  { const Recording left_at_once(service_->ClearPlayerEvents({"a", "", "b"}, false)); }
  std::vector<Duration> pauses;
  for (int failures = 0; failures < 12; ++failures) {
    Pass();
    EXPECT_THAT(TakeRequests(), ElementsAre(clear));
    EXPECT_EQ(Last().request.body, R"({"eventsToClear":"a,b"})");
    Last().Refuse("server-maintenance");
    const Instant failed_at = loop_.Clock().Now();
    while (http.sent.size() == taken) Pass(500ms);
    // Measured in steps of 500ms, so a pause may come out up to that much too long; the limits
    // below leave room for it.
    pauses.push_back(loop_.Clock().Now() - failed_at);
  }
  EXPECT_LE(pauses.front(), 3s);
  EXPECT_GE(pauses.back(), 4min);
  Answer("{}");
  TakeRequests();
  EXPECT_THAT(RequestsIn(10min), IsEmpty());
}

TEST_F(ClearingTest, WithoutIdsNothingIsSent) {
  EXPECT_TRUE(Recording(service_->ClearPlayerEvents({}, true)).is_completed);
  // An empty id counts as no id: completed at once, with no request.
  EXPECT_TRUE(Recording(service_->ClearPlayerEvent("", true)).is_completed);
  EXPECT_THAT(RequestsIn(1s), IsEmpty());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
