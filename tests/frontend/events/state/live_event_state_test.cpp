/*
 * Checks the state that the event screens share: which season and pass are current, when lists,
 * boards and profiles are fetched again, and which campaigns the badge counts. Data comes in
 * through the repository or as answers to requests, and goes out as streams that should speak only
 * when something has really changed. Times arrive as offsets in seconds from the moment of
 * arrival, so the same moment has a different offset later, and many tests turn on that.
 * Recordings are started before the change they are to notice.
 */
#include "api/records/card_data.h"
#include "api/records/leaderboards.h"
#include "api/records/store.h"
#include "foundation/helpers/stream_helpers.h"

#include "event_state_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using testing::UnorderedElementsAre;

class LiveEventStateTest : public EventStateTest {
 protected:
  // Gives an empty string both when the stream has no present value and when the event in it is
  // null.
  std::string IdOf(const Observable<Shared<const LiveEvent>>& event) const {
    const auto present = PresentValue(event);
    return present && *present ? (*present)->id : "";
  }
  // Sets the named switches and leaves the others out of the overrides, which replace those of the
  // call before. Names are found as parts of the string, which works because none of the four
  // contains another.
  void Switch(const std::string& names, bool on) {
    Json::Object switches;
    for (const char* const name : {"seasons", "tamsicRanked", "battlepass", "futureEvents"}) {
      if (names.find(name) != std::string::npos) switches[name] = Json::Object{{"isEnabled", on}};
    }
    layers.SetOverrides({ToText(Json(Json::Object{{"liveEvents", switches}}))});
  }
};

TEST_F(LiveEventStateTest, TheEarliestSeasonsAndPassAreCurrentAndStaySoWhileTheyAreSwitchedOff) {
  Switch("seasons tamsicRanked battlepass", true);
  LiveEventState& state = State();
  const auto chosen = [&] {
    return std::vector{IdOf(state.CurrentSeason()), IdOf(state.NextSeason()), IdOf(state.CurrentTamsicSeason()),
                       IdOf(state.NextTamsicSeason()), IdOf(state.CurrentBattlepass())};
  };
  EXPECT_THAT(chosen(), ElementsAre("", "", "", "", ""));
  // "b" wins over "a", which starts later, and over "c", which starts at the same moment. "e"
  // starts earliest but is a campaign, so it doesn't count as a season.
  Announce(R"("a":{"id":"a","startTimeOffset":5,"season":{}},"b":{"id":"b","startTimeOffset":-5,"season":{}},
              "c":{"id":"c","startTimeOffset":-5,"season":{}},"d":{"id":"d","season":{"isTamsic":true}},
              "e":{"id":"e","startTimeOffset":-9,"campaign":{}},"f":{"id":"f","battlepass":{}})");
  Announce(R"("g":{"id":"g","season":{}})", /*future=*/true);
  EXPECT_THAT(chosen(), ElementsAre("b", "g", "d", "", "f"));

  Switch("seasons battlepass", false);
  // An empty list that comes while the switches are off must not clear the choice; it takes effect
  // when they are on again. "g" outlasts both, because it is in the future list, which is not
  // replaced here.
  Announce("");
  EXPECT_THAT(chosen(), ElementsAre("b", "g", "d", "", "f")) << "Without its switch the Tamsic season is off, too.";
  Switch("seasons tamsicRanked battlepass", true);
  EXPECT_THAT(chosen(), ElementsAre("", "g", "", "", ""));
}

TEST_F(LiveEventStateTest, WhatHasStayedTheSameIsNoNewsAndKeepsItsObject) {
  Switch("seasons", true);
  // All moments lie so many seconds ahead.
  const auto tell = [&](const char* title, int ahead) {
    // The same offset is used for all four times, so one number moves the whole event.
    const std::string times = Format(
        R"("startTimeOffset":{0},"activeStartTimeOffset":{0},"activeEndTimeOffset":{0},"endTimeOffset":{0})", ahead);
    Announce(Format(R"("s":{{"id":"s",{0},"season":{{"arenas":[{{"title":"{1}"}}]}}}},
                       "e":{{"id":"e",{0},"exploration":{{"stages":[{{"id":"1",{0}}}]}}}})",
                    times, title));
    Play(Format(R"("liveEvents":{{"c":{{"campaign":{{"rechargeTimeOffsets":[{0}]}}}}}})", ahead));
  };
  LiveEventState& state = State();
  // Told once before the recordings start, so that each begins with exactly one value.
  tell("Pit", 0);
  const Recording lists(state.GetLiveEventResponse());
  const Recording seasons(state.CurrentSeason());
  const Recording campaign(state.GetCampaignSaveData("c"));
  Pass(100s);
  // After 100 seconds, -101 means a moment one second before the first one. So small a shift must
  // count as none, which leaves one value in each of the three recordings.
  tell("Pit", -101);
  EXPECT_EQ(lists.values.size() + seasons.values.size() + campaign.values.size(), 3u);

  // First only the title changes, as -100 is the old moment again; then the moments move by 200
  // seconds. The lists speak both times, making three values, but the campaign only the second
  // time, making two.
  tell("Bog", -100);
  tell("Bog", 100);
  ASSERT_THAT(lists.values, SizeIs(3));
  ASSERT_THAT(campaign.values, SizeIs(2));
  // Index 1 is the exploration "e", which the new title doesn't touch, so it must be the same
  // object in both lists.
  EXPECT_EQ(lists.values[0][1], lists.values[1][1]) << "Only the season's arena has changed.";
  EXPECT_NE(lists.values[1][1], lists.values[2][1]) << "A stage begins later.";
  EXPECT_EQ(seasons.values.at(1)->season->arenas[0].title, "Bog");
}

TEST_F(LiveEventStateTest, TheEventsAreFetchedWheneverSomethingHasBegunOrEnded) {
  Switch("futureEvents", true);
  State();
  EXPECT_THAT(TakeRequests(), UnorderedElementsAre(events_call, future_call));
  // Without the switch the list is fetched anew, and the future list is left alone.
  Switch("futureEvents", false);
  EXPECT_THAT(TakeRequests(), ElementsAre(events_call));
  Last().Answer("{}");

  // The wait ends with the nearest moment still ahead: 60 rather than 90 in the first case, 30 in
  // the second. Moments already past, -9 and -30, must not cause a fetch.
  const struct {
    const char *events, *future;
    Duration quiet;
  } cases[] = {{R"("a":{"id":"a","activeEndTimeOffset":90},"b":{"id":"b","activeEndTimeOffset":60},
                   "c":{"id":"c","activeEndTimeOffset":-9})",
                "", 60s},
               {"", R"("a":{"id":"a","startTimeOffset":30},"b":{"id":"b","startTimeOffset":-30})", 30s}};
  for (const auto& [events, future, quiet] : cases) {
    Announce(events);
    // Both lists are set in each case, so that no moment of the case before is left over.
    Announce(future, /*future=*/true);
    EXPECT_THAT(RequestsIn(quiet), IsEmpty());
    EXPECT_THAT(RequestsIn(2s), ElementsAre(events_call));
    Last().Lose();
    EXPECT_THAT(RequestsIn(3s), ElementsAre(events_call)) << "A bad network must not stop the clock.";
    // The empty answer takes "a" away, whose end at 90 seconds would otherwise fall into the two
    // quiet minutes.
    Last().Answer("{}");
    EXPECT_THAT(RequestsIn(2min), IsEmpty());
  }
  lifecycle_.SetFocused(false);
  EXPECT_THAT(TakeRequests(), IsEmpty());
  // Coming back to the game fetches the events and the boards at once, without waiting for any
  // moment.
  lifecycle_.SetFocused(true);
  EXPECT_THAT(TakeRequests(), UnorderedElementsAre(events_call, boards_call));
}

TEST_F(LiveEventStateTest, NeitherListIsTakenWithoutTheOther) {
  Switch("futureEvents", true);
  LiveEventState& state = State();
  const Recording refresh(state.RefreshLiveEvents());
  // Counted from the end, so requests sent before this refresh don't matter. One answer alone must
  // leave the list empty; both appear together after the second.
  http.sent[http.sent.size() - 2].Answer(R"({"liveEvents":{"a":{"id":"a"}}})");
  EXPECT_THAT(PresentValue(state.GetLiveEventResponse()).value(), IsEmpty());
  Last().Answer(R"({"liveEvents":{"b":{"id":"b"}}})");
  EXPECT_TRUE(refresh.is_completed);
  EXPECT_THAT(PresentValue(state.GetLiveEventResponse()).value(), SizeIs(1));
  EXPECT_THAT(PresentValue(state.GetFutureLiveEventResponse()).value(), SizeIs(1));
}

TEST_F(LiveEventStateTest, TheBadgeCountsTheRunningCampaignsThatThePlayerHasNotSeen) {
  CardData cards;
  cards.consts.campaigns_unlock_rank = 3;
  repository.SetCardData(std::make_shared<CardData>(cards));
  LiveEventState& state = State();
  // A campaign counts if it has begun, has not been seen and the player's rank is above the unlock
  // rank: with 3 set, rank 4 counts and rank 3 does not. The other cases each break one condition,
  // and an event missing from the save is unseen.
  const struct {
    int rank;
    const char *events, *saves;
    std::vector<std::string> counted;
  } cases[] = {{4, R"("a":{"id":"a","campaign":{},"activeStartTimeOffset":-1})", "", {"a"}},
               {3, R"("a":{"id":"a","campaign":{},"activeStartTimeOffset":-1})", "", {}},
               {4, R"("a":{"id":"a","campaign":{},"activeStartTimeOffset":1})", "", {}},
               {4, R"("a":{"id":"a","season":{},"activeStartTimeOffset":-1})", "", {}},
               {4,
                R"("a":{"id":"a","campaign":{},"activeStartTimeOffset":-1},
                   "b":{"id":"b","campaign":{},"activeStartTimeOffset":-1})",
                R"("a":{"seen":true},"b":{"seen":false})",
                {"b"}}};
  for (const auto& [rank, events, saves, counted] : cases) {
    Announce(events);
    Play(Format(R"("rank":{0},"liveEvents":{{{1}}})", rank, saves));
    EXPECT_EQ(state.GetCTAEventsIDs(), counted) << events << saves;
    // The number in the stream must agree with the list of ids that is read directly.
    EXPECT_EQ(PresentValue(state.CTACount()), counted.size()) << events << saves;
  }
}

TEST_F(LiveEventStateTest, ACampaignIsCountedOnceItHasBegun) {
  repository.SetCardData(std::make_shared<CardData>());
  Play(R"("rank":1)");
  LiveEventState& state = State();
  Announce(R"("a":{"id":"a","campaign":{},"activeStartTimeOffset":10})");
  Pass(20s);
  // Ten seconds ahead, then twenty seconds later ten seconds ago, is the same moment. The event
  // itself has therefore not changed, and the campaign must be counted because time has passed,
  // not because the list is new.
  Announce(R"("a":{"id":"a","campaign":{},"activeStartTimeOffset":-10})");
  EXPECT_THAT(state.GetCTAEventsIDs(), ElementsAre("a"));
}

TEST_F(LiveEventStateTest, EnergyThatHasComeBackBringsANewProfileButNotWithoutEnd) {
  State();
  TakeRequests();
  const auto missing = [](const char* offsets) {
    return Format(R"("liveEvents":{{"a":{{"campaign":{{"rechargeTimeOffsets":{0}}}}}}})", offsets);
  };
  // The earliest recharge sets the wait, so [90,30] is quiet for 30 seconds. A moment that is now
  // or past, 0 or -50, waits more than nine seconds; asking at once would loop if the backend kept
  // sending such a moment.
  const struct {
    const char* offsets;
    Duration quiet;
  } cases[] = {{"[90,30]", 30s}, {"[3]", 3s}, {"[0]", 9s}, {"[-50]", 9s}};
  for (const auto& [offsets, quiet] : cases) {
    Play(missing(offsets));
    EXPECT_THAT(RequestsIn(quiet), IsEmpty()) << offsets;
    EXPECT_THAT(RequestsIn(2s), ElementsAre(profile_call)) << offsets;
    Last().Answer(ProfileText());
  }
  EXPECT_THAT(RequestsIn(5min), IsEmpty());
}

// The profile asked for after the recharge is still on its way when a newer one is set. Its
// answer, with 2 CN, comes last but must be dropped, so the 7 CN of the newer profile remain.
TEST_F(LiveEventStateTest, AnswersAboutEnergyNeverReplaceANewerProfile) {
  State();
  Play(R"("liveEvents":{"a":{"campaign":{"rechargeTimeOffsets":[3]}}})");
  TakeRequests();
  EXPECT_THAT(RequestsIn(5s), ElementsAre(profile_call));
  FakeHttp::Exchange& late = Last();
  Play(R"("wallet":{"CN":7})");
  late.Answer(ProfileText(R"("wallet":{"CN":2})"));
  Pass();
  EXPECT_EQ((*PresentValue(repository.LatestPlayerProfile()))->GetCurrency("CN"), 7);
}

TEST_F(LiveEventStateTest, ThePlayerIsKnownByHisProfileAndHisBoards) {
  LiveEventState& state = State();
  const Recording clan(state.GetClanID());
  const Recording joined(state.GetClanJoinTime());
  const Recording board(state.GetLeaderboard("a")), other(state.GetClanLeaderboard("a"));
  Play("");
  // -50, and ten seconds later -60, name the same moment of joining, so neither the clan nor the
  // time of joining may be told twice.
  for (const int joined_at : {-50, -60}) {
    Play(Format(R"("clan":{{"clan":{{"clanId":"orvik","joinedAtOffset":{0}}}}})", joined_at));
    Pass(10s);
  }
  EXPECT_THAT(clan.values, ElementsAre("", "orvik"));
  EXPECT_THAT(joined.values, SizeIs(2));
  // The same board comes twice but is told once: the recording holds its first value and one
  // board. The clan's board stays null, since these entries belong to the other list.
  for (int i = 0; i < 2; ++i) {
    repository.SetLiveEventLeaderboards(FromJsonText<Shared<const LiveEventsLeaderboardResponse>>(
        R"({"leaderboards":{"a":{"entries":[{"score":3}]}}})"));
  }
  ASSERT_THAT(board.values, SizeIs(2));
  EXPECT_EQ(board.values[1]->entries[0].score, 3);
  EXPECT_THAT(other.values, ElementsAre(nullptr));
}

// Boards and cards alone are not enough; loading ends with the store, even though its response is
// empty.
TEST_F(LiveEventStateTest, NoEventIsShownBeforeTheBoardsTheCardsAndTheStoreHaveCome) {
  const Recording loading(State().GetIsLoadingObservable());
  repository.SetLiveEventLeaderboards(FromJsonText<Shared<const LiveEventsLeaderboardResponse>>("{}"));
  repository.SetCardData(FromJsonText<Shared<const CardData>>(R"({"ranks":[{}]})"));
  EXPECT_THAT(loading.values, ElementsAre(true));
  repository.SetStoreItems(std::make_shared<const StoreItemsResponse>());
  EXPECT_THAT(loading.values, ElementsAre(true, false)) << "A store that sells nothing has come, too.";
}

// Only the cards are here, neither boards nor store. Loading must give up waiting by itself
// between 9 and 11 seconds.
TEST_F(LiveEventStateTest, EventsDoNotWaitForEverForTheirBoards) {
  repository.SetCardData(FromJsonText<Shared<const CardData>>(R"({"ranks":[{}]})"));
  const Recording loading(State().GetIsLoadingObservable());
  Pass(9s);
  EXPECT_THAT(loading.values, ElementsAre(true));
  Pass(2s);
  EXPECT_THAT(loading.values, ElementsAre(true, false));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
