/*
 * Checks the gate that keeps a player from acting twice, or paying again, before it is known what
 * came of the last request. Send drops a press that comes too early, while SendInTurn lets another
 * thing of a shop wait. Press, Pay and Buy wrap a given answer in Counted, so sent_ tells how many
 * really went out. After a failure the gate wants a new profile first, which a test supplies by
 * answering the last request. Backend, repository and clock come from the fixture.
 */
#include "game/state/player_requests.h"

#include "engine/reactive/reactive.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/loading_counter.h"
#include "foundation/requests/request_operators.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class PlayerRequestsTest : public GameStateTest {
 protected:
  PlayerRequestsTest() {
    Bind<ILoadingCounter>(loading_);
    DrawWith(DrawnProfile::OfMenu);
  }

  void DrawWith(DrawnProfile drawn) { requests_ = services.Resolve<PlayerRequests>(drawn); }

  // The player presses something that sends this.
  Observable<Unit> Press(const Observable<Unit>& answer) { return requests_->Send(Counted(answer)); }
  // The same with all that belongs to a payment.
  Observable<Unit> Pay(const Observable<Unit>& answer) {
    // The profile is awaited inside the request, so the payment, and with it the loading sign,
    // ends only when one has come or the wait is given up.
    return Press(answer | FlatMap([this](Unit) { return requests_->AwaitProfile(); }) | UseLoadingCounter(loading_));
  }
  // For one thing of a shop.
  Observable<Unit> Buy(const std::string& thing, const Observable<Unit>& answer) {
    return requests_->SendInTurn(thing, Counted(answer));
  }
  Observable<Unit> Counted(const Observable<Unit>& answer) {
    // Deferred until somebody subscribes, so a press that is dropped does not raise sent_.
    return Defer([=, this] {
      ++sent_;
      return answer;
    });
  }
  // The backend tells of it.
  void AnswerProfile() {
    Pass(50ms);
    ASSERT_THAT(TakeRequests(), SizeIs(1));
    Last().Answer(ProfileText());
    Pass();
  }
  bool IsLoading() const { return PresentValue(loading_.IsLoading()).value(); }

  int sent_ = 0;
  LoadingCounter loading_;
  Shared<PlayerRequests> requests_;
};

TEST_F(PlayerRequestsTest, TheNextWaitsUntilTheScreensShowWhatCameOfTheLast) {
  repository.QueuePlayerProfile(ProfileWith());
  Subject<Unit> answer;
  const Recording first(Press(answer | First())), hasty(Press(Return(Unit())));
  // A dropped press completes without a value, by which a caller can tell it from one that was
  // sent and answered.
  EXPECT_TRUE(hasty.is_completed);
  EXPECT_THAT(hasty.values, IsEmpty());
  answer.OnNext({});
  EXPECT_THAT(first.values, SizeIs(1));
  // Send acts at once, so the stream that it returns may be left alone.
  Press(Return(Unit()));
  EXPECT_EQ(sent_, 1) << "The menu is still playing what is new.";
  FollowProfiles();
  Press(Return(Unit()));
  EXPECT_EQ(sent_, 2);
}

TEST_F(PlayerRequestsTest, AMenuThatNeverShowsTheNewProfileOnlyCostsSomeSeconds) {
  repository.QueuePlayerProfile(ProfileWith());
  Press(Return(Unit()));
  // After 9 s the press is still dropped; at 10 s the wait for the menu is over.
  Pass(9s);
  Press(Return(Unit()));
  EXPECT_EQ(sent_, 1);
  Pass(1s);
  Press(Return(Unit()));
  EXPECT_EQ(sent_, 2);
}

TEST_F(PlayerRequestsTest, ScreensThatDrawTheLatestProfileWaitForNoMenu) {
  DrawWith(DrawnProfile::Latest);
  repository.QueuePlayerProfile(ProfileWith());
  Subject<Unit> answer;
  Press(answer | First());
  Press(Return(Unit()));
  EXPECT_EQ(sent_, 1);
  answer.OnNext({});
  Press(Return(Unit()));
  EXPECT_EQ(sent_, 2);
}

// Perhaps only the answer was lost.
TEST_F(PlayerRequestsTest, AfterAFailureThePlayerReadsWhyAndANewProfileComesBeforeTheNextTry) {
  FollowProfiles();
  const Recording failed(Press(Fail<Unit>(RequestException("lost", "network_error"))));
  ASSERT_THAT(errors.reports, SizeIs(1));
  // The failure keeps the gate shut until the message is dismissed, and no profile is fetched
  // before that.
  EXPECT_FALSE(failed.HasEnded());
  EXPECT_THAT(RequestsIn(1s), IsEmpty());
  errors.dismissals.back().Yield({});
  EXPECT_TRUE(IsLoading());
  Press(Return(Unit()));
  AnswerProfile();
  EXPECT_TRUE(failed.is_completed && failed.values.empty());
  EXPECT_FALSE(IsLoading());
  EXPECT_EQ(sent_, 1);
  Press(Return(Unit()));
  EXPECT_EQ(sent_, 2);
}

// Perhaps he has paid, and perhaps he has not.
TEST_F(PlayerRequestsTest, NobodyIsHeldForLongButNothingIsBoughtBeforeAProfileHasCome) {
  FollowProfiles();
  repository.QueuePlayerProfile(ProfileWith());
  // The number is how many errors the player is shown: none for the payment that went through, one
  // for the lost one.
  const std::pair<Observable<Unit>, int> payments[] = {{Return(Unit()), 0},
                                                       {Fail<Unit>(RequestException("lost", "network_error")), 1}};
  for (const auto& [answer, reports] : payments) {
    SCOPED_TRACE(reports);
    errors.reports.clear();
    errors.is_silent = true;
    sent_ = 0;
    const Recording payment(Pay(answer));
    Pass(50ms);
    Last().Refuse("busy");
    Pass(9s);
    EXPECT_TRUE(IsLoading());
    // Dropped, and 1 s later the 10 s are over: the loading ends, but the gate still lacks its
    // profile.
    Press(Return(Unit()));
    Pass(1s);
    EXPECT_FALSE(IsLoading());
    EXPECT_TRUE(payment.is_completed);
    EXPECT_EQ(payment.values.size(), 1 - reports) << "Whoever has paid may go on.";
    EXPECT_THAT(errors.reports, SizeIs(reports));

    // This press is not sent; it asks for the missing profile instead, and the next one waits for
    // that too.
    const Recording press(Press(Return(Unit())));
    EXPECT_TRUE(IsLoading());
    Pass(50ms);
    Last().Refuse("busy");
    EXPECT_FALSE(IsLoading());
    EXPECT_THAT(errors.reports, SizeIs(reports + 1)) << "He has asked for it, and so hears that it does not come.";
    const Recording next_press(Press(Return(Unit())));
    Pass(50ms);
    Last().Answer(ProfileText());
    EXPECT_TRUE(press.is_completed && next_press.is_completed);
    EXPECT_EQ(sent_, 1) << "Neither then nor later.";
    Pass();
    Press(Return(Unit()));
    EXPECT_EQ(sent_, 2);
    TakeRequests();
  }
}

TEST_F(PlayerRequestsTest, AProfileThatComesLateCountsOnceTheScreensShowIt) {
  repository.QueuePlayerProfile(ProfileWith());
  repository.SetPlayerProfile(*PresentValue(repository.LatestPlayerProfile()));
  Pay(Return(Unit()));
  Pass(10s);
  // The wait has ended, yet the answer still counts. It is only queued, so the gate stays shut
  // until the menu's profile is set below.
  Last().Answer(ProfileText());
  Pass();
  Press(Return(Unit()));
  EXPECT_EQ(sent_, 1);
  repository.SetPlayerProfile(*PresentValue(repository.LatestPlayerProfile()));
  Press(Return(Unit()));
  EXPECT_EQ(sent_, 2);
}

TEST_F(PlayerRequestsTest, InAShopAnotherThingWaitsUntilANewProfileTellsWhatCameOfAFailure) {
  FollowProfiles();
  Subject<Unit> answer;
  const Recording sword(Buy("sword", answer | First())), again(Buy("sword", Return(Unit())));
  const Recording shield(Buy("shield", Return(Unit())));
  answer.OnError(std::make_exception_ptr(RequestException("lost", "network_error")));
  // The error is held back until a new profile has come, and with it both presses that wait.
  EXPECT_FALSE(sword.HasEnded() || again.HasEnded());
  EXPECT_EQ(sent_, 1);
  AnswerProfile();
  EXPECT_TRUE(sword.error);
  EXPECT_THAT(errors.reports, IsEmpty()) << "That is for the caller.";
  // The first sword may have been paid for after all, so the second is dropped; the shield is
  // another thing and is sent.
  EXPECT_TRUE(again.is_completed && again.values.empty());
  EXPECT_THAT(shield.values, SizeIs(1));
  EXPECT_EQ(sent_, 2);
}

TEST_F(PlayerRequestsTest, InAShopAPressAsksWhatHasBecomeOfTheLastPaymentAndOnlyAnotherThingIsThenBought) {
  DrawWith(DrawnProfile::Latest);
  const Recording sword(Buy("sword", Fail<Unit>(RequestException("lost", "network_error"))));
  Pass(10s);
  EXPECT_TRUE(sword.error);
  const Recording in_vain(Buy("shield", Return(Unit())));
  Pass(50ms);
  Last().Refuse("busy");
  EXPECT_TRUE(in_vain.error);

  // Both wait for the same profile; when it comes, the sword ends without being sent and the
  // shield goes out, which makes 2.
  const Recording again(Buy("sword", Return(Unit()))), shield(Buy("shield", Return(Unit())));
  EXPECT_EQ(sent_, 1);
  Pass(50ms);
  Last().Answer(ProfileText());
  Pass();
  EXPECT_TRUE(again.is_completed && again.values.empty());
  EXPECT_THAT(shield.values, SizeIs(1));
  EXPECT_EQ(sent_, 2);
}

TEST_F(PlayerRequestsTest, WhatWaitsForItsTurnIsNotBoughtAfterTheEnd) {
  DrawWith(DrawnProfile::Latest);
  // The sword never ends and so holds the turn; disposing must not pass it on to the shield.
  const Recording sword(Buy("sword", Never<Unit>())), shield(Buy("shield", Return(Unit())));
  requests_->Dispose();
  EXPECT_EQ(sent_, 1);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
