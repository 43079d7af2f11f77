/*
 * Walks through the ranked and the Tamsic season as a player does, from the tile on the battle
 * screen to the ladder and back. The tests cover the change from an ended season to the next,
 * joining after a broken connection, and a season that has no arenas. Where the server's own data
 * does not offer the case, the test edits a copy of the events and puts it into the client's
 * repository.
 */
#include "api/records/live_events.h"
#include "server/world/events.h"

#include "events_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// The two seasons, from their pages on the screen of battles.
class SeasonsWalkTest : public LiveEventsWalkTest {
 protected:
  void Enter(BattleMode season) {
    LiveEventsWalkTest::Enter(LocalPlayers::past_tutorial, "tabs/MainBattleControl");
    TurnTo(season);
  }
  // The tile's name is the front of the control's path, so "rankedSummary" presses
  // "rankedSummary/arenaButton".
  void OpenLadder(const std::string& tile) {
    client_->Click(tile + "/arenaButton");
    AwaitDialog("SeasonScreen");
  }
};

TEST_F(SeasonsWalkTest, ASeasonIsPaidAndMakesWayForTheNextWhichIsClimbed) {
  Enter(BattleMode::Ranked);
  ASSERT_TRUE(client_->IsShown("rankedSummary/endedLayout"));
  // With the season ended, the button hands out its awards instead of starting a battle. The arena
  // button becomes usable once the next season has taken the tile.
  client_->Click("warButton");
  SeeAwards();
  Await([&] { return client_->IsUsable("rankedSummary/arenaButton"); });

  OpenLadder("rankedSummary");
  EXPECT_TRUE(client_->IsShown("currentStageLayout")) << "It opens where the player stands.";
  EXPECT_TRUE(client_->IsShown("currentArenaFrame"));
  EXPECT_TRUE(client_->IsUsable("claimAllButton"));
  client_->Click("claimAllButton");
  SeeAwards();
  Await([&] { return !client_->IsUsable("claimAllButton"); });
  Close("SeasonScreen");
  EXPECT_FALSE(client_->IsShown("rankedSummary/rewardCTALayout"));

  // New trophies must also bring back the call to collect that claiming everything had just
  // removed.
  const std::string trophies = client_->TextOf("rankedSummary/trophyCountText");
  Take(Shortcut::GiveTrophies);
  EXPECT_NE(client_->TextOf("rankedSummary/trophyCountText"), trophies);
  EXPECT_TRUE(client_->IsShown("rankedSummary/rewardCTALayout"));
}

TEST_F(SeasonsWalkTest, WhoeverIsRefusedJoinsWithTheNextPressAndGoesToWar) {
  Enter(BattleMode::Tamsic);
  const Subscription fault = SwitchOn({.kind = Fault::CutOff, .path = "/enter", .times = 1});
  client_->Click("warButton");
  Await([&] { return client_->IsShown("Continue"); });
  client_->StepFor(1s);
  client_->Click("Continue");
  client_->TakeErrors();
  client_->StepFor(2s);
  // The cut connection leaves open whether the server has let the player in. If he has joined
  // already, another press would take him to war too early, so the button is pressed only while
  // the trophy panel is missing.
  if (!client_->IsShown("tamsicSummary/trophyCountPanel")) client_->Click("warButton");
  Await([&] { return client_->IsShown("tamsicSummary/trophyCountPanel"); });
  client_->StepFor(1s);
  client_->Click("warButton");
  Await([&] { return client_->IsShown("DeckSummary"); });
}

TEST_F(SeasonsWalkTest, ASeasonWithoutArenasHasAWayInAndOut) {
  Enter(BattleMode::Ranked);
  LiveEventsResponse events = *PresentValue(client_->Get<GameStateRepository>().LiveEvents()).value();
  events.live_events.Erase("season_frost");
  LiveEvent& season = events.live_events[World::ranked_season];
  ASSERT_TRUE(season.season);
  // The season is held by a shared pointer, so a copy is emptied and wrapped anew, and whoever
  // else holds the old one keeps its arenas.
  Season bare = *season.season;
  bare.arenas.clear();
  season.season = std::make_shared<Season>(bare);
  const auto announce = [&] {
    client_->Get<GameStateRepository>().SetLiveEvents(events, /*future=*/false);
    client_->StepFor(1s);
  };
  announce();
  EXPECT_FALSE(client_->IsShown("rankedSummary/playedTitlePanel"));
  OpenLadder("rankedSummary");
  // Whoever opens it has the events fetched anew.
  const auto present = client_->Get<GameStateRepository>().LiveEvents();
  // The fetch overwrites the edited events. The return of the erased season shows that it has
  // arrived, and only then can the bare season be announced again without being lost.
  Await([&] { return (*PresentValue(present))->live_events.Find("season_frost") != nullptr; });
  announce();
  EXPECT_TRUE(client_->IsShown("noArenasText"));
  EXPECT_FALSE(client_->IsShown("currentArenaFrame"));
  EXPECT_FALSE(client_->IsShown("currentArenaInfoButton") || client_->IsUsable("claimAllButton"));
  client_->Click("SeasonScreen/closeButton");
  client_->StepFor(1s);
  EXPECT_FALSE(client_->IsShown("SeasonScreen"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
