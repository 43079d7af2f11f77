#include "api/i_match_making_api.h"
#include "api/i_tamsic_api.h"
#include "frontend/menu/i_battle_screen_service.h"
#include "server/world/events.h"

#include "events_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// What battles bring, on its way to the counters of the page of battles.
class FlightsWalkTest : public LiveEventsWalkTest {
 protected:
  void Enter(const char* config = "{}") {
    LiveEventsWalkTest::Enter(LocalPlayers::past_tutorial, "tabs/MainBattleControl", {540, 960}, config);
  }

  // A victory, without the battle.
  void WinCasualBattle() { Win(client_->Get<ITamsicApi>().MatchMaking().FindMatch({.deck_name = "deck_war"})); }
  // The number at the beginning of what is shown there.
  int CountOn(const char* label) const { return std::stoi(client_->TextOf(label)); }
  // Follows a counter until it shows what the profile tells. It must not go back on the way.
  int CountSteps(const char* label, const std::function<int()>& told) {
    const int before = CountOn(label);
    int last = before, steps = 0;
    Await([&] {
      const int count = CountOn(label);
      EXPECT_GE(count, last);
      steps += count != std::exchange(last, count);
      return count != before && count == told();
    });
    return steps;
  }
};

TEST_F(FlightsWalkTest, AVictoryBringsAPackAndItsSkullsAreCountedOneByOne) {
  Enter(R"({"liveEvents":{"battlepass":{"isEnabled":false}}})");
  EXPECT_FALSE(client_->IsUsable("slot3"));
  WinCasualBattle();
  Await([&] { return client_->IsShown("rewards/itemImage"); });
  EXPECT_GT(CountSteps("killPack/progressText", [&] { return Profile()->GetCurrency("KL"); }), 2);
  Await([&] { return client_->IsUsable("slot3"); });
}

TEST_F(FlightsWalkTest, TrophiesFlyToTheirSeasonAndToNoOther) {
  Enter();
  TurnTo(BattleMode::Ranked);
  client_->Click("warButton");  // the season before is over, and pays
  SeeAwards();
  TurnTo(BattleMode::Ranked);
  Await([&] { return client_->IsShown("rankedSummary/trophyCountPanel"); });
  Win(client_->Get<ITamsicApi>().LiveEvents().StartMatch(World::ranked_season, {}));
  const auto told = [&] { return Profile()->live_events.Find(World::ranked_season)->season->total_trophy_count; };
  EXPECT_GT(CountSteps("rankedSummary/trophyCountText", told), 5);
}

TEST_F(FlightsWalkTest, WhoeverLooksElsewhereFindsAllOfItCounted) {
  Enter(R"({"liveEvents":{"battlepass":{"isEnabled":false}}})");
  WinCasualBattle();
  Await([&] { return client_->IsShown("rewards/itemImage"); });
  client_->Click("tabs/MainShopControl");
  client_->StepFor(1s);
  EXPECT_FALSE(client_->IsShown("rewards/itemImage"));
  client_->Click("tabs/MainBattleControl");
  Await([&] { return client_->IsUsable("slot3") && client_->IsUsable("killPack"); });
}

}  // namespace
}  // namespace OrvikGames::Tamsic
