#include <numeric>
#include <set>

#include "server/battle/battle.h"
#include "server/world/cards.h"
#include "server/world/events.h"
#include "server/world/store.h"

#include "server_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::AllOf;
using testing::Ge;
using testing::Le;

// Plays fights out by the rules, so that no number of the world closes a way unseen. The player takes the advice by
// which the server itself plays.
class FairFightsTest : public ServerFixture {
 protected:
#ifdef __SANITIZE_THREAD__
  void SetUp() override {
    GTEST_SKIP() << "It would take minutes to play them all out, and on one thread at that.";
  }
#endif

  // How many of a hundred he wins, about. Each search brings another opponent, but the same ones in each run.
  template <class Find>
  int Share(const Find& find, int battles) {
    int victories = 0;
    for (int i = 0; i < battles; ++i) {
      Battle battle(SetupOf(find()));
      while (!battle.Now().battle_end) battle.Play(battle.Answer());
      victories += battle.Now().battle_end->winning_team == 0;
    }
    return victories * 100 / battles;
  }
  // With all that the pack brings which is sold for this.
  void LeadTheHive(ITamsicApi& api, const std::string& campaign) {
    Await(api.Items().Buy({World::hive_starter, 1}));
    const std::vector<std::string> hive = World::CardsOf(Faction::Hivrel);
    const std::vector<std::string> bodyguards = {hive[0], hive[1]};
    Await(api.Player().UpdateDecks({campaign, 0, hive[4], {bodyguards}}));
  }
  void Take(std::initializer_list<Shortcut> shortcuts) {
    for (const Shortcut shortcut : shortcuts) server_->GetBackend().Take(shortcut);
  }
};

TEST_F(FairFightsTest, ANewPlayerWinsHisFirstThreeBattlesAndThenMeetsHisEquals) {
  ITamsicApi& api = As("new");
  const auto find = [&] { return Await(api.MatchMaking().FindMatch({.deck_name = "deck_war"})); };
  for (int victories = 0; victories < 6; ++victories) {
    EXPECT_THAT(Share(find, 40), victories < 3 ? AllOf(Ge(85), Le(100)) : AllOf(Ge(15), Le(80))) << victories;
    Finish(find(), true);
  }
}

TEST_F(FairFightsTest, EachTrainingBattleCanBeWon) {
  ITamsicApi& api = As("graduate");
  for (const auto& [id, cage] : World::TrainingCages().training_cages) {
    for (int battle = 0; battle < std::ssize(cage.battles); ++battle) {
      const auto find = [&] { return Await(api.TrainingCages().StartMatch(id, battle)); };
      EXPECT_GE(Share(find, 20), 20) << id << ' ' << battle;
      Finish(find(), true);
    }
  }
}

// With a deck that nearly fills the points of his rank.
TEST_F(FairFightsTest, NoBattleOfACampaignIsAsGoodAsLost) {
  Start({}, 9);  // by then, all campaigns come again, and he has not fought in these yet
  ITamsicApi& api = As("past");
  Await(api.Player().UpdateSelectedDeckTab({"deck_war", 1}));
  std::set<std::string> fought;
  for (int look = 0; look < 3; ++look) {
    for (const auto& [id, event] : Await(api.LiveEvents().GetEvents()).live_events) {
      const std::string name = id.substr(0, id.find('.'));
      if (!event.campaign || fought.contains(name) || ErrorOf(api.LiveEvents().Enter(id, none)) != "none") continue;
      fought.insert(name);
      if (name == "campaign_hum") LeadTheHive(api, id);
      // The player keeps all cards here. Where he loses some, those that would beat such a boss may be gone by then.
      const DecksConfig decks = event.campaign->decks.value_or(DecksConfig());
      if (decks.player && decks.player->card_death) {
        EXPECT_TRUE(!decks.opponent || decks.opponent->overrides.empty()) << name;
      }
      std::vector<int> shares;
      for (int victories = 0; victories < 10; ++victories) {
        Take({Shortcut::EndWaits});
        const bool is_boss = victories == 5 || victories == 9;
        shares.push_back(Share([&] { return Await(api.LiveEvents().StartMatch(id, none)); }, is_boss ? 48 : 24));
        if (is_boss) {
          EXPECT_GE(shares.back(), 4) << name << ": the boss after " << victories;
        }
        Take({Shortcut::GiveVictories});
      }
      const auto mean = [&](int from, int to) { return std::accumulate(&shares[from], &shares[to], 0) / (to - from); };
      EXPECT_GE(mean(0, 5), 10) << name;
      EXPECT_GT(mean(6, 9), 0) << name;
    }
    Take({Shortcut::SkipDay, Shortcut::SkipDay, Shortcut::SkipDay});
  }
  EXPECT_EQ(fought.size(), 8u);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
