#include "api/records/live_events.h"
#include "server/world/events.h"

#include "events_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// The two seasons, from their tiles on the page of battles.
class SeasonsWalkTest : public LiveEventsWalkTest {
 protected:
  void Enter() {
    LiveEventsWalkTest::Enter(LocalPlayers::past_tutorial, "tabs/MainBattleControl");
    client_->TurnWheel("screens/MainBattleControl", -30);
    client_->StepFor(2s);
  }
  void OpenLadder(const std::string& tile) {
    client_->Click(tile + "/arenaButton");
    AwaitDialog("SeasonScreen");
  }
};

TEST_F(SeasonsWalkTest, ASeasonIsPaidAndMakesWayForTheNextWhichIsClimbed) {
  Enter();
  ASSERT_TRUE(client_->IsShown("rankedSeason/endedLayout"));
  client_->Click("rankedSeason/warButton");
  SeeAwards();
  Await([&] { return client_->IsUsable("rankedSeason/arenaButton"); });

  OpenLadder("rankedSeason");
  EXPECT_TRUE(client_->IsShown("currentStageLayout")) << "It opens where the player stands.";
  EXPECT_TRUE(client_->IsUsable("claimAllButton"));
  client_->Click("claimAllButton");
  SeeAwards();
  Await([&] { return !client_->IsUsable("claimAllButton"); });
  Close("SeasonScreen");
  EXPECT_FALSE(client_->IsShown("rankedSeason/rewardCTALayout"));

  const std::string trophies = client_->TextOf("rankedSeason/trophyCountText");
  Take(Shortcut::GiveTrophies);
  EXPECT_NE(client_->TextOf("rankedSeason/trophyCountText"), trophies);
  EXPECT_TRUE(client_->IsShown("rankedSeason/rewardCTALayout"));
}

TEST_F(SeasonsWalkTest, WhoeverIsRefusedJoinsWithTheNextPressAndGoesToWar) {
  Enter();
  const Subscription fault = SwitchOn({.kind = Fault::CutOff, .path = "/enter", .times = 1});
  client_->Click("tamsicSeason/warButton");
  Await([&] { return client_->IsShown("Continue"); });
  client_->StepFor(1s);
  client_->Click("Continue");
  client_->TakeErrors();
  client_->StepFor(2s);
  if (!client_->IsShown("tamsicSeason/trophyCountPanel")) client_->Click("tamsicSeason/warButton");
  Await([&] { return client_->IsShown("tamsicSeason/trophyCountPanel"); });
  client_->StepFor(1s);
  client_->Click("tamsicSeason/warButton");
  Await([&] { return client_->IsShown("DeckSummary"); });
}

TEST_F(SeasonsWalkTest, ASeasonWithoutArenasHasAWayInAndOut) {
  Enter();
  LiveEventsResponse events = *PresentValue(client_->Get<GameStateRepository>().LiveEvents()).value();
  events.live_events.Erase("season_frost");
  LiveEvent& season = events.live_events[World::ranked_season];
  ASSERT_TRUE(season.season);
  Season bare = *season.season;
  bare.arenas.clear();
  season.season = std::make_shared<Season>(bare);
  const auto announce = [&] {
    client_->Get<GameStateRepository>().SetLiveEvents(events, /*future=*/false);
    client_->StepFor(1s);
  };
  announce();
  EXPECT_FALSE(client_->IsShown("rankedSeason/playedTitlePanel"));
  OpenLadder("rankedSeason");
  // Whoever opens it has the events fetched anew.
  const auto present = client_->Get<GameStateRepository>().LiveEvents();
  Await([&] { return (*PresentValue(present))->live_events.Find("season_frost") != nullptr; });
  announce();
  EXPECT_TRUE(client_->IsShown("noArenasText"));
  EXPECT_FALSE(client_->IsShown("currentArenaInfoButton") || client_->IsUsable("claimAllButton"));
  client_->Click("SeasonScreen/closeButton");
  client_->StepFor(1s);
  EXPECT_FALSE(client_->IsShown("SeasonScreen"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
