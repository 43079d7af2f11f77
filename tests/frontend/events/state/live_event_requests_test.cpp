/*
 * Follows the requests that a player's presses send about an event, from the press to the new
 * profile. A request goes out at once, its answer makes the event list and the profile be fetched
 * again, and only the profile's arrival lets the press yield. The tests play the backend step by
 * step through Last(), so the order of answers matters. Joining a campaign is also timed through
 * the metrics service.
 */
#include "foundation/helpers/stream_helpers.h"

#include "event_state_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class LiveEventRequestsTest : public EventStateTest {
 protected:
  LiveEventRequestsTest() {
    FollowProfiles();
    State();
    // Creating the state already sends requests; they are dropped so that the tests see just their
    // own.
    TakeRequests();
  }

  bool IsLoading() const { return PresentValue(loading_.IsLoading()).value(); }

  LiveEventRequests& requests_ = *house_.Resolve<LiveEventRequests>();
};

TEST_F(LiveEventRequestsTest, EachIsSentAtOnceAndYieldsWithTheNewProfile) {
  // An empty body is expected where a press has nothing to tell beyond the event's id in the path.
  const struct {
    std::function<Observable<Unit>()> press;
    const char *path, *body;
  } cases[] = {
      {[&] { return requests_.ClaimPrize("a"); }, "/live-events/v3/a/claim", ""},
      {[&] {
         return requests_.ClaimPrize("a", ClaimSeasonArenaStageRequest{1, 2, false});
       },
       "/live-events/v3/a/claim", R"({"arenaIndex":1,"stageIndex":2,"claimAllStages":false})"},
      {[&] { return requests_.ClaimMilestonePrizes("a", 0); }, "/live-events/v3/a/claim-milestone",
       R"({"stageIndex":0})"},
      {[&] { return requests_.DismissLiveEvent("a"); }, "/live-events/v3/a/dismiss", ""},
      {[&] { return requests_.EnterLiveEvent("a", {}); }, "/live-events/v3/a/enter", ""},
      {[&] { return requests_.ResetStrikes("a", 3); }, "/live-events/v3/a/reset-strikes", R"({"stageIndex":3})"},
  };
  for (const auto& [press, path, body] : cases) {
    const Recording answer(press());
    EXPECT_THAT(TakeRequests(), ElementsAre(path));
    EXPECT_EQ(Last().request.body, body);
    EXPECT_TRUE(IsLoading());
    Last().Answer("{}");
    EXPECT_THAT(RequestsIn(100ms), ElementsAre(events_call, profile_call));
    EXPECT_THAT(answer.values, IsEmpty());
    // Last() is now the profile call, the second of the two just sent; the event list stays
    // unanswered and must not hold up the press.
    Last().Answer(ProfileText());
    EXPECT_THAT(answer.values, SizeIs(1));
    EXPECT_FALSE(IsLoading());
  }
}

TEST_F(LiveEventRequestsTest, WhoeverJoinsACampaignIsTimed) {
  // The result is not observed, yet the request must go out.
  requests_.JoinCampaign("a", {});
  EXPECT_THAT(metrics_.TakeCalls(), ElementsAre("start"));
  requests_.JoinCampaign("a", {});
  EXPECT_THAT(metrics_.TakeCalls(), IsEmpty()) << "The second press is none.";
  TakeRequests();
  Last().Answer("");
  EXPECT_THAT(RequestsIn(100ms), testing::Contains(boards_call)) << "He has a place there now.";
  EXPECT_THAT(metrics_.TakeCalls(), IsEmpty());
  Last().Answer(ProfileText());
  EXPECT_THAT(metrics_.TakeCalls(), ElementsAre("stop"));

  const Recording refused(requests_.JoinCampaign("b", {}));
  Last().Refuse("rank_too_low");
  // A refused join fetches the event list again.
  EXPECT_EQ(TakeRequests().back(), events_call) << "It may have been out of date.";
  EXPECT_THAT(metrics_.TakeCalls(), ElementsAre("start", "cancel"));
  EXPECT_THAT(errors.reports, SizeIs(1));
  // The stream stays open after the refusal; the failure is seen in the error reports instead.
  EXPECT_FALSE(refused.HasEnded());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
