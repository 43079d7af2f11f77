/*
 * Takes a world through its days and years by moving the fixture's clock, and asks as a client
 * would what is then listed, claimable and saved. A test moves time_ and then reads events or
 * profiles anew, since their offsets hold for the moment of asking. The turns of a campaign follow
 * that clock: campaign_smoke.2 is entered on day 9, campaign_smoke.3 on day 18. The tests about
 * restarts start the server again on one state file, and so see what outlasts it.
 */
#include <set>

#include "engine/storage/files.h"
#include "engine/text/format.h"

#include "server_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A world through its days and years.
class CalendarTest : public ServerFixture {
 protected:
  static OrderedMap<std::string, LiveEvent> EventsOf(ITamsicApi& api) {
    return Await(api.LiveEvents().GetEvents()).live_events;
  }
  static bool IsListed(ITamsicApi& api, std::string_view id) { return EventsOf(api).Contains(id); }
  // The offset counts seconds from now and is below zero once the event is over: 237'600 / 86'400
  // = 2.75 days. An id that is not listed reads a default event instead of failing.
  static double DaysLeft(ITamsicApi& api, std::string_view id) {
    return EventsOf(api).ValueOr(id, {}).active_end_time_offset / 86'400.0;
  }

  const std::filesystem::path file_ = folder_.Path() / "state.json";
};

// An event that is over takes nobody in, but stays listed for its player until the last prize is
// fetched. Its next turn has a save of its own, so the 5 wins of the first stay beside the 0 of
// the second.
TEST_F(CalendarTest, WhatAPlayerHasJoinedEndsIsClaimedAndComesBackAsAnother) {
  ITamsicApi& api = As("past");
  ILiveEventsApi& events = api.LiveEvents();
  time_->Advance(3 * day);
  EXPECT_EQ(ErrorOf(events.Enter("campaign_smoke", none)), "event_not_active");
  EXPECT_EQ(ErrorOf(events.ClaimPrizes("campaign_smoke", none)), "none");
  EXPECT_EQ(TakeAward(api).tournament_name, "Sails of Smoke");
  EXPECT_TRUE(IsListed(api, "campaign_smoke")) << "a milestone is left";
  Await(events.ClaimMilestonePrizes("campaign_smoke", none));
  EXPECT_FALSE(IsListed(api, "campaign_smoke"));
  EXPECT_FALSE(IsListed(As("solo"), "mission_volleys")) << "has not taken part";

  time_->Advance(6 * day);
  Await(events.Enter("campaign_smoke.2", none));
  Await(events.Enter("road_salt.2", ExplorationRequest{0}));
  auto saves = ProfileOf(api).live_events;
  EXPECT_EQ(saves["campaign_smoke.2"].campaign->num_wins, 0);
  EXPECT_TRUE(saves["road_salt.2"].exploration->stages.Contains("road_salt_1.2"));
  EXPECT_EQ(saves["campaign_smoke"].campaign->num_wins, 5);
  EXPECT_TRUE(Await(events.GetLeaderboards())->leaderboards->Contains("road_salt_1.2"));
}

TEST_F(CalendarTest, ASeasonMakesWayForTheNextWhichTakesOverAShareOfTheTrophies) {
  ITamsicApi& api = As("past");
  EXPECT_EQ(ErrorOf(api.LiveEvents().Enter("season_tides", none)), "event_not_found");
  time_->Advance(27 * day);
  EXPECT_FALSE(ProfileOf(api).response->season_save);
  Await(api.LiveEvents().Enter("season_tides", none));
  const LiveEventSeasonSaveData save = ProfileOf(api).live_events["season_tides"].season.value();
  EXPECT_EQ(save.total_trophy_count, 200 + 230 / 2);
  // 200 + 230 / 2 makes 315. The counts by faction have to add up to the same 315, so none may get
  // lost in rounding.
  int sum = 0;
  for (const auto& [faction, count] : save.faction_trophy_count) sum += count;
  EXPECT_EQ(sum, save.total_trophy_count);
  EXPECT_EQ(ErrorOf(api.LiveEvents().StartMatch("season_tides", none)), "none") << "has a deck already";

  EXPECT_TRUE(IsListed(api, "season_embers"));
  Await(api.LiveEvents().ClaimPrizes("season_embers", none));
  EXPECT_FALSE(IsListed(api, "season_embers"));
  EXPECT_GT(Await(api.Profiles().GetNamePlate("Tilly")).total_trophy_count.value_or(0), 0);
}

TEST_F(CalendarTest, APassCanBeUnlockedInEachSeasonAndATimedOfferComesEachWeek) {
  ITamsicApi& api = As("past");
  const auto buy_pass = [&] { return ErrorOf(api.Items().Buy({"PASS_PREMIUM", 1})); };
  const auto time_for_queen = [&] {
    return Await(api.Store().GetItems("googleplay"))->store_items.Find("OFFER_QUEEN")->end_time_offset;
  };
  EXPECT_EQ(buy_pass(), "none");
  EXPECT_EQ(buy_pass(), "item_not_available");
  EXPECT_EQ(time_for_queen(), 31 * 60 * 60);
  // 48 hours are more than the 31 that were left, so the offer is gone. With 26 days more it is
  // day 28, four whole weeks from the start, and 31 hours are left again.
  time_->Advance(2 * day);
  EXPECT_EQ(ErrorOf(api.Items().Buy({"OFFER_QUEEN", 1})), "item_not_available");
  time_->Advance(26 * day);
  EXPECT_EQ(time_for_queen(), 31 * 60 * 60);
  EXPECT_EQ(buy_pass(), "none");
  EXPECT_TRUE(ProfileOf(api).live_events["pass_tides"].battlepass->tracks_unlocked.Contains("premium"));
}

TEST_F(CalendarTest, SomethingOfEachKindRunsInAWorldOfAnyAge) {
  for (int age = 0; age < 400; age += 13) {
    std::set<LiveEventType> running;
    for (const auto& [id, event] : EventsOf(As("solo"))) {
      if (event.active_start_time_offset <= 0 && event.active_end_time_offset > 0) running.insert(event.GetEventType());
    }
    using enum LiveEventType;
    EXPECT_THAT(running, ElementsAre(Campaign, Mission, Season, Exploration, Battlepass)) << "on day " << age;
    time_->Advance(13 * day);
  }
}

TEST_F(CalendarTest, WhoeverSetsHisClockBackDoesNotWaitForItToCatchUp) {
  ITamsicApi& api = As("past");
  const auto energy_of = [&] { return ProfileOf(As("past")).live_events["campaign_smoke"].campaign->current_energy; };
  time_->Advance(day);
  Finish(Await(api.LiveEvents().StartMatch("campaign_smoke", none)), /*is_won=*/false);
  // What was saved now lies a day ahead of the clock. Energy has to grow within the next hour all
  // the same, not after 24.
  time_->SetNow(time_->Now() - day);
  const int energy = energy_of();
  time_->Advance(1h);
  EXPECT_GT(energy_of(), energy);
}

TEST_F(CalendarTest, AStateDoesNotGrowWithTheYears) {
  Start(file_);
  // Everything that a campaign leaves behind, in each of its turns.
  const auto play = [&](int first_turn, int last_turn) {
    for (int turn = first_turn; turn <= last_turn; ++turn) {
      time_->Advance(9 * day);
      const std::string id = Format("campaign_smoke.{0}", turn);
      ITamsicApi& api = As("past");
      Await(api.LiveEvents().Enter(id, none));
      Await(api.LiveEvents().MarkLiveEventSeen({{id}}));
      Await(api.Player().UpdateDecks({id, 0, "CHAR_0005"}));
    }
    return static_cast<double>(std::filesystem::file_size(file_));
  };
  const double after_months = play(2, 8);
  // Seven turns each, up to day 63 and then to day 126, so a state that kept old turns would be
  // larger the second time. The 100 bytes leave room for small things such as the longer ids from
  // turn 10 on.
  EXPECT_NEAR(play(9, 15), after_months, 100);
  EXPECT_FALSE(ProfileOf(As("past")).live_events.Contains("campaign_smoke.8"));
}

TEST_F(CalendarTest, ItsTimeGoesOnOverARestartAndCanBeSetAheadButNeverBack) {
  Start(file_);
  EXPECT_NEAR(DaysLeft(As("past"), "campaign_smoke"), 2.75, 0.01);
  time_->Advance(day);
  Start(file_);
  EXPECT_NEAR(DaysLeft(As("past"), "campaign_smoke"), 1.75, 0.01);
  // The days ahead neither add up nor go down: 3 takes 1.75 to -1.25, and the 0 and 2 that follow
  // leave it there.
  for (const int days_ahead : {3, 0, 2}) {
    Start(file_, days_ahead);
    EXPECT_NEAR(DaysLeft(As("past"), "campaign_smoke"), -1.25, 0.01);
  }
}

TEST_F(CalendarTest, AStateFromBeforeItsTimeWasCountedGoesOnFromItsFirstDay) {
  Start(file_);
  Await(As("past").Player().ChangeName({"Old Rowan"}));
  // The server has to be gone before its file is changed by hand, or it could still save over it.
  server_.reset();
  Json state = FromJsonText<Json>(*ReadFile(file_));
  Json::Object old;
  for (const auto& [key, value] : *state.AsObject()) {
    if (key != "foundedAt" && key != "daysAhead") old[key] = value;
  }
  WriteFile(file_, ToText(Json(old)));

  time_->Advance(100 * day);
  // Without the two keys there is nothing to count the 100 days from, so the campaign has its
  // first 2.75 days left again.
  Start(file_);
  EXPECT_NEAR(DaysLeft(As("past"), "campaign_smoke"), 2.75, 0.01);
  EXPECT_EQ(ProfileOf(As("past")).display_name, "Old Rowan");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
