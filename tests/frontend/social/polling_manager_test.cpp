/*
 * Checks when the polling manager asks anew for everything after an absence, a stop or a gap in
 * the change feed, and when it merely lets the feed go on. The constructor brings the feed to
 * offset 1 and starts polling; StayAway then plays an absence, and ExpectARefresh walks through a
 * complete refresh and fails if a step is missing or out of order.
 */
#include "frontend/social/polling_manager.h"

#include "engine/device/lifecycle.h"
#include "support/fake_clan_chat.h"
#include "support/fake_inbox.h"
#include "support/game_state.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr char where_it_stands[] = "/players/v4/me/changes", profile[] = "/players/v4/me/?fields=";
constexpr char from_one[] = "/players/v4/me/changes?offset=1", from_nine[] = "/players/v4/me/changes?offset=9";

// A single object serves both inboxes and the chat, so one counter sees the three fetches that
// belong to a refresh, and one failure hits them all.
struct InboxesAndChat final : FakeInbox, FakeClanChat {
  Observable<int> TabCTAValue() const override { return {}; }
  Observable<Unit> CheckPermissionsAndRefreshNotifications() override { return FetchMessages(true, true); }
  Observable<Unit> FetchMessages(bool, bool) override {
    ++fetches;
    return failure ? Fail<Unit>(failure) : Return(Unit());
  }

  int fetches = 0;
  std::exception_ptr failure;
};

class PollingManagerTest : public StageTest {
 protected:
  PollingManagerTest() {
    Show("");
    GameState& state = state_.emplace();
    // The manager is added only after all bindings are in place.
    Container& container = Object("canvas").GetContainer();
    bound_.Add(container.Bind<IPlayerChangesService>(&state.changes));
    bound_.Add(container.Bind(&state.repository));
    bound_.Add(container.Bind<IClanChatService>(&others_));
    bound_.Add(container.Bind<IRewardedAdService>(&state.publisher));
    state.publisher.reward_fetched.OnNext(true);
    for (const auto inbox : {NotificationInboxType::Clan, NotificationInboxType::Player}) {
      bound_.Add(container.Bind<INotificationsService>(&others_, inbox));
    }
    manager_ = Object("canvas").AddComponent<PollingManager>();

    state.repository.SetInitFlags(InitFlags::ServerProfile);
    const Recording precache(state.changes.PrecacheLatestOffset());
    // The offset 1 stored here is the one the first request of the feed must start from.
    state.Last().Answer(R"({"next":1})");
    state.TakeRequests();
    manager_->StartPolling();
    EXPECT_THAT(state.TakeRequests(), ElementsAre(from_one));
  }

  void TearDown() override {
    // The order matters: the manager goes first, then the bindings that point into the state, and
    // only then the state itself.
    manager_->Destroy();
    bound_.Clear();
    state_.reset();
    StageTest::TearDown();
  }

  void StayAway(Duration span) {
    Client().SetPaused(true);
    // The time passes in one step while the game is paused.
    Client().Step(1, span);
    Get<Lifecycle>().SetPaused(false);
  }

  void ExpectARefresh() {
    ASSERT_THAT(state_->TakeRequests(), ElementsAre(where_it_stands));
    // A second call in the middle of a refresh must not start another; the requests below would
    // otherwise not match.
    manager_->RefreshPolling();
    state_->Last().Answer(R"({"next":9})");
    Client().StepFor(45ms);
    ASSERT_THAT(state_->TakeRequests(), ElementsAre(profile));
    state_->Last().Answer(ProfileText());
    // The feed goes on only after the profile has come, and from the new offset 9, not from 1. The
    // counter is reset for the next refresh.
    EXPECT_THAT(state_->TakeRequests(), ElementsAre(from_nine));
    EXPECT_EQ(std::exchange(others_.fetches, 0), 3);
  }

  std::optional<GameState> state_;
  InboxesAndChat others_;
  Subscriptions bound_;
  Ref<PollingManager> manager_;
};

TEST_F(PollingManagerTest, OnlyALongAbsenceOrOneForAVideoEndsInARefresh) {
  // One frame short of 300 s is still a short absence, and 301 s is a long one.
  StayAway(300s - Driver::frame);
  EXPECT_THAT(state_->TakeRequests(), IsEmpty());
  StayAway(301s);
  ExpectARefresh();
  // The ad is no longer ready because it is being watched, so 20 s are enough for a refresh, but
  // only once: the same absence right after it asks for nothing.
  state_->publisher.reward_fetched.OnNext(false);
  StayAway(20s);
  ExpectARefresh();
  StayAway(20s);
  EXPECT_THAT(state_->TakeRequests(), IsEmpty());
}

TEST_F(PollingManagerTest, AwayFromTheMenuNothingIsAskedUntilItIsBack) {
  manager_->StopPolling();
  // Stopping also drops the request that is under way. The hour away is made up for when polling
  // starts again.
  EXPECT_FALSE(state_->Last().IsAwaited());
  StayAway(1h);
  EXPECT_THAT(state_->TakeRequests(), IsEmpty());
  manager_->StartPolling();
  ExpectARefresh();
}

TEST_F(PollingManagerTest, WhatTheFeedMayHaveMissedIsFetchedAnewButNotWithoutCease) {
  Client().Tolerate("player_changed_abort");
  const auto abort = [&] {
    state_->Last().Refuse("player_changed_abort", R"({"next":9})");
    Client().Step();
  };
  abort();
  ExpectARefresh();
  // The second abort comes right after a refresh, so for 20 s the feed just goes on from 9, and
  // the next refresh follows within the 10 s after that.
  abort();
  Client().StepFor(20s);
  EXPECT_THAT(state_->TakeRequests(), ElementsAre(from_nine));
  Client().StepFor(10s);
  ExpectARefresh();
}

TEST_F(PollingManagerTest, ARefreshThatAPauseCutsShortRunsAgain) {
  manager_->RefreshPolling();
  FakeHttp::Exchange& first = state_->Last();
  state_->TakeRequests();
  // 10 s alone would not be enough; it is the refresh cut short by the pause that has to run
  // again.
  StayAway(10s);
  EXPECT_FALSE(first.IsAwaited());
  ExpectARefresh();
}

TEST_F(PollingManagerTest, AfterARefreshThatHasFailedInPartTheFeedGoesOnAndTheNextReturnRefreshes) {
  others_.failure = std::make_exception_ptr(std::runtime_error("The chat is closed."));
  manager_->RefreshPolling();
  state_->Last().Answer(R"({"next":9})");
  Client().StepFor(45ms);
  state_->Last().Answer(ProfileText());
  // The failed fetches must not hold up the feed, which goes on from 9 as after a full success.
  EXPECT_THAT(state_->TakeRequests(), ElementsAre(where_it_stands, profile, from_nine));

  others_.failure = nullptr;
  // The failed refresh was counted too, and ExpectARefresh wants exactly three.
  others_.fetches = 0;
  StayAway(10s);
  ExpectARefresh();
}

}  // namespace
}  // namespace OrvikGames::Tamsic
