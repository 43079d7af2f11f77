/*
 * Follows the feed of changes to the player, whose requests are answered by hand on a manual
 * clock. A request without an offset asks where the feed stands; the next in its answer is the
 * offset of the following request, and so one answer leads to another question at once. After a
 * failure a pause comes first. TakeRequests also empties the list, so an expectation covers only
 * what was sent since the last, and RequestAfter checks a pause to the tick.
 */
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

constexpr char feed[] = "/players/v4/me/changes";
constexpr Duration least_backoff = 234'375us;

std::string At(int offset) {
  return Format("{0}?offset={1}", feed, offset);
}

class PlayerChangesTest : public GameStateTest {
 protected:
  void PollFrom(int offset) {
    const Recording precache(changes.PrecacheLatestOffset());
    // Started before the offset is known, and twice: polling must wait for the precache, and run
    // only once.
    changes.StartPolling();
    changes.StartPolling();
    Last().Answer(Format(R"({{"next":{0}}})", offset));
    ASSERT_THAT(TakeRequests(), ElementsAre(feed, At(offset)));
  }

  // Which request follows after exactly this time.
  std::string RequestAfter(Duration pause) {
    Pass(pause - Duration(1));
    if (!TakeRequests().empty()) return "too early";
    Pass(Duration(1));
    const std::vector<std::string> requests = TakeRequests();
    return requests.size() == 1 ? requests[0] : ToText(requests.size());
  }
};

TEST_F(PlayerChangesTest, EachAnswerLeadsToTheNextRequestAndOnlyKnownChangesArePublished) {
  const Recording heard(changes.PlayerChangeObservable());
  const Recording profiles(repository.LatestPlayerProfile());
  PollFrom(3);
  Last().Answer(R"({"type":"orvik.players.v1.Profile","payload":{"rank":"a broken one"},"next":4})");
  Last().Answer(R"({"type":"orvik.players.v1.Profile","payload":)" + ProfileText(R"("rank":7)") + R"(,"next":5})");
  Last().Answer(R"({"type":"weather","payload":{},"next":6})");
  Last().Answer(R"({"type":"orvik.players.v1.Profile","next":7})");
  // Without a next the place is lost, and the feed is asked anew where it stands.
  Last().Answer(R"({"type":"weather","payload":{}})");

  EXPECT_THAT(TakeRequests(), ElementsAre(At(4), At(5), At(6), At(7), feed));
  ASSERT_THAT(heard.values, SizeIs(2));
  // Who comes later hears the last change at once, but not the one before it.
  EXPECT_THAT(Recording(changes.PlayerChangeObservable()).values, ElementsAre(heard.values[1]));
  ASSERT_THAT(profiles.values, SizeIs(1));
  EXPECT_EQ(std::tie(profiles.values[0]->id, profiles.values[0]->rank), std::tuple("me", 7));
}

TEST_F(PlayerChangesTest, ItAsksOnlyWhileItIsStartedAllowedAndKnowsWhereTheFeedStands) {
  PollFrom(3);
  // Switching it off also drops the request that is on its way.
  layers.SetOverrides({R"({"playerChanges":{"isEnabled":false}})"});
  EXPECT_FALSE(Last().IsAwaited());
  layers.SetOverrides({});
  // An unrelated setting must not begin a second request beside the one that runs.
  layers.SetOverrides({R"({"other":1})"});
  EXPECT_THAT(TakeRequests(), ElementsAre(At(3)));

  const Observable<Unit> precache = changes.PrecacheLatestOffset();
  // The call alone stops the poll, even before anybody subscribes.
  EXPECT_FALSE(Last().IsAwaited());
  const Recording precached(precache);
  Last().Answer(R"({"next":9})");
  changes.StopPolling();
  EXPECT_FALSE(Last().IsAwaited());
  changes.StartPolling();
  EXPECT_THAT(TakeRequests(), ElementsAre(feed, At(9), At(9)));
}

TEST_F(PlayerChangesTest, ThePrecacheGivesUpQuietly) {
  for (const auto& [code, attempts] : {std::pair("busy", 3), {"player_changed_disabled", 1}}) {
    const Recording precache(changes.PrecacheLatestOffset());
    while (Last().IsAwaited()) Last().Refuse(code);
    EXPECT_THAT(TakeRequests(), SizeIs(attempts));
    // It yields a value even after giving up, so what waits for it goes on.
    EXPECT_THAT(precache.values, SizeIs(1));
  }
  EXPECT_THAT(errors.reports, IsEmpty());
}

TEST_F(PlayerChangesTest, FailuresKeepAGrowingDistanceAndThePlaceInTheFeed) {
  PollFrom(3);
  // Each failure doubles the pause, from twice least_backoff up to a limit: 0.46875 s doubled
  // seven times is 60 s, and there it stays.
  for (const double seconds : {0.46875, 0.9375, 1.875, 3.75, 7.5, 15., 30., 60., 60.}) {
    Last().Refuse("busy");
    EXPECT_EQ(RequestAfter(FromSeconds(seconds)), At(3));
  }
  // A timeout is part of the normal course: the pause falls back to the least, and its parameters
  // may move the place.
  Last().Refuse("player_changed_timeout", R"({"next":8})");
  EXPECT_EQ(RequestAfter(least_backoff), At(8));
  Last().Refuse("busy", R"("parameters of another kind")");
  EXPECT_EQ(RequestAfter(2 * least_backoff), At(8));
  Last().Answer(R"({"type":"weather","payload":{},"next":9})");
  EXPECT_THAT(TakeRequests(), ElementsAre(At(9)));
  Last().Refuse("player_changed_timeout");
  EXPECT_EQ(RequestAfter(least_backoff), feed);
  EXPECT_THAT(errors.reports, IsEmpty());
}

TEST_F(PlayerChangesTest, ChangesMayBeMissedOnceTheFeedBreaksOffOrSendsThreeAnswersThatCannotBeRead) {
  const Recording missed(changes.ChangesMissed());
  PollFrom(3);
  const auto fail = [&](const std::string& answer) {
    answer == "busy" ? Last().Refuse(answer) : Last().Answer(answer);
    Pass(60s);
    EXPECT_THAT(TakeRequests(), ElementsAre(At(3)));
  };
  // A refusal clears the count of unreadable answers: two come before it and two after, which is
  // not yet three in a row.
  for (const char* const answer : {"nonsense", "{}", "busy", "nonsense", "{}"}) fail(answer);
  EXPECT_THAT(missed.values, IsEmpty());
  fail("nonsense");
  EXPECT_THAT(missed.values, SizeIs(1));
  fail("nonsense");
  EXPECT_THAT(missed.values, SizeIs(1));
  Last().Refuse("player_changed_abort", R"({"next":4})");
  EXPECT_THAT(missed.values, SizeIs(2));
  EXPECT_EQ(RequestAfter(least_backoff), At(4));
}

TEST_F(PlayerChangesTest, AnEventIsShownAsTheErrorThatItCarriesAndHoldsTheFeedUntilItIsDismissed) {
  PollFrom(3);
  Last().Refuse("player_changed_event", R"({"next":4,"payload":{"errorCode":"banned","message":"Go home."}})");
  ASSERT_THAT(errors.reports, SizeIs(1));
  EXPECT_EQ(std::tie(errors.reports[0].code, errors.reports[0].description), std::tuple("banned", "Go home."));
  Pass(1min);
  errors.dismissals[0].Yield({});
  // Had anything been sent in the minute before the dismissal, this would give "too early"; the
  // pause counts from the dismissal.
  EXPECT_EQ(RequestAfter(least_backoff), At(4));

  Last().Refuse("player_changed_event");
  EXPECT_EQ(errors.reports.at(1), ErrorDisplay{.code = "player_changed_event"});
}

}  // namespace
}  // namespace OrvikGames::Tamsic
