/*
 * Checks the battle screen: the mode it opens with, what its buttons start, when it sends a new
 * model and how it is told to turn its pages. The fixture adds fakes for community, packs and
 * training to the season fixture and makes the service in a container above that of the seasons.
 * Configure sets the switches, Announce the seasons and PlayWith the save and rank; Screen() then
 * lets a little time pass and returns the newest model. What a press does is read from the fakes
 * or from the requests sent.
 */
#include "frontend/home/battle_screen_service.h"

#include "foundation/types/scene_names.h"
#include "frontend/community/i_community_service.h"
#include "frontend/events/seasons/season_fixture.h"
#include "frontend/navigation/war_button.h"
#include "support/fake_packs.h"
#include "support/fake_training.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct FakeCommunity final : ICommunityService {
  void ShowCommunityScreen() override { ++visits; }

  int visits = 0;
};

// Everything is switched on, and both seasons run. They open with ranks 5 and 8, and training with rank 3.
class BattleScreenServiceTest : public SeasonTest {
 protected:
  BattleScreenServiceTest() {
    Bind<ICommunityService>(community_);
    Bind<IGachaService>(packs_);
    Bind<ITrainingCagesService>(training_);
    Configure();
    // Both seasons are open for two hours, and rank 9 lies above the ranks they need, so a test
    // starts with each mode playable.
    Announce(R"("s":{"id":"s","activeEndTimeOffset":7200,"endTimeOffset":9000,"season":{}},
                "t":{"id":"t","activeEndTimeOffset":7200,"endTimeOffset":9000,"season":{"isTamsic":true}})");
    PlayWith("null", 9);
    TakeRequests();
  }

  // The second layer wins over the first, so a test names just what differs, and a call without
  // arguments restores the base. At ranks 3 and 4 both entries of defaultBattleModes fit, and the
  // first one decides.
  void Configure(const std::string& more = "{}") {
    layers.SetOverrides({R"({"liveEvents":{"seasons":{"isEnabled":true},"tamsicRanked":{"isEnabled":true}},
                             "trainingMode":{"isEnabled":true,"unlockRank":3},
                             "defaultBattleMode":{"defaultBattleModes":[{"maxRank":4,"battleMode":"Training"},
                                                                        {"minRank":3,"battleMode":"Ranked"}]}})",
                         more});
    Pass();
  }

  // The first to ask for it makes it.
  BattleScreenService& Service() { return *home_.Resolve<BattleScreenService>(); }
  Shared<BattleScreenModel> Screen() {
    // The passes give the service time to send a model, because back() needs at least one value.
    // The result is a snapshot; a test that changes something afterwards calls this again.
    const Recording models(Service().CreateBattleScreenModel());
    Pass(1ms);
    Pass(1ms);
    return models.values.back();
  }

  FakeCommunity community_;
  FakePacks packs_;
  FakeTraining training_;
  Container home_{seasons_, Home()};

 private:
  static Bindings Home() {
    Bindings home;
    home.Single<BattleScreenService>();
    return home;
  }
};

TEST_F(BattleScreenServiceTest, ItBeginsWithTheModeOfTheLastBattleOrOfTheRankIfThatCanBePlayed) {
  using enum BattleMode;
  // The mode of the last battle goes before the rank's mode, but a mode that can't be played falls
  // back to Casual, not to the rank's. So "Tamsic" at rank 5 gives Casual, where rank 5 alone
  // gives Ranked. The name must match exactly, as "training" shows. At rank 2 the table says
  // Training, which opens with rank 3, so Casual is left.
  const struct {
    int rank;
    const char* config;
    BattleMode mode;
  } cases[] = {
      {2, "{}", Casual},
      {3, "{}", Training},
      {4, "{}", Training},
      {5, "{}", Ranked},
      {5, R"({"liveEvents":{"seasons":{"isEnabled":false}}})", Casual},
      {5, R"({"defaultBattleMode":{"lastBattleMode":"Casual"}})", Casual},
      {5, R"({"defaultBattleMode":{"lastBattleMode":"Training"}})", Training},
      {5, R"({"defaultBattleMode":{"lastBattleMode":"training"}})", Casual},
      {5, R"({"defaultBattleMode":{"lastBattleMode":"Tamsic"}})", Casual},
      {8, R"({"defaultBattleMode":{"lastBattleMode":"Tamsic"}})", Tamsic},
      {8, R"({"defaultBattleMode":{"lastBattleMode":"Training"},"trainingMode":{"isEnabled":false}})", Casual},
      {8, R"({"defaultBattleMode":{"defaultBattleModes":[{"minRank":9}]}})", Ranked},
      {2, R"({"defaultBattleMode":{"defaultBattleModes":[{"minRank":9},{"minRank":9}]}})", Casual},
  };
  for (const auto& [rank, config, mode] : cases) {
    Configure(config);
    PlayWith("null", rank);
    EXPECT_EQ(Screen()->default_battle_mode, mode) << rank << config;
  }
  Announce("");
  Configure(R"({"defaultBattleMode":{"lastBattleMode":"Ranked"}})");
  EXPECT_EQ(Screen()->default_battle_mode, Casual) << "There is no season.";
}

TEST_F(BattleScreenServiceTest, TheButtonLeadsIntoEachModeThatHasAPage) {
  const Shared<BattleScreenModel> screen = Screen();
  EXPECT_EQ(*screen->WarButtonOf(BattleMode::Casual), (WarButtonModel{WarButtonType::Red, "WAR"}));
  screen->on_war_clicked(BattleMode::Casual);
  EXPECT_THAT(deck_edit_.opened, ElementsAre("deck war"));
  screen->on_war_clicked(BattleMode::Training);
  EXPECT_THAT(training_.opened, ElementsAre("factions"));
  screen->on_war_clicked(BattleMode::Tamsic);
  // The player has no save in "t" yet, so the press enters the season instead of opening a deck.
  EXPECT_THAT(TakeRequests(), ElementsAre("/live-events/v3/t/enter"));
  screen->on_news_clicked();
  EXPECT_EQ(community_.visits, 1);

  // The seasons vanish with their switches and training with rank 2, one below its unlock rank, so
  // all three modes lose their page.
  Configure(R"({"liveEvents":{"seasons":{"isEnabled":false},"tamsicRanked":{"isEnabled":false}}})");
  PlayWith("null", 2);
  const Shared<BattleScreenModel> bare = Screen();
  for (const BattleMode mode : {BattleMode::Ranked, BattleMode::Tamsic, BattleMode::Training}) {
    EXPECT_EQ(bare->WarButtonOf(mode), nullptr) << NameOf(mode);
  }
  // A press on a mode without a page must be harmless: it sends nothing.
  bare->on_war_clicked(BattleMode::Ranked);
  EXPECT_THAT(TakeRequests(), IsEmpty());
}

TEST_F(BattleScreenServiceTest, ANewPlayerIsAskedForHisNameBeforeHeChoosesADeck) {
  Configure(R"({"frontend":{"forceNameEntry":true}})");
  const Shared<BattleScreenModel> screen = Screen();
  screen->on_war_clicked(BattleMode::Casual);
  ASSERT_THAT(dialogs_.GetDialogStackSceneNames(), ElementsAre(ContentSceneNames::ftue_name_entry));
  // Makes the dialog service treat the next dialog as one already open, as when the player presses
  // twice.
  dialogs_.is_duplicate = true;
  screen->on_war_clicked(BattleMode::Casual);
  EXPECT_THAT(deck_edit_.opened, IsEmpty());
  // Even an aborted dialog lets the first press go on to the deck; the second press must not open
  // another.
  dialogs_.HideAllDialogs(DialogResult::Abort, false);
  EXPECT_THAT(deck_edit_.opened, ElementsAre("deck war")) << "once, for two presses";
}

TEST_F(BattleScreenServiceTest, AProfileThatChangesSeveralPagesMakesOneModel) {
  const Recording models(Service().CreateBattleScreenModel());
  Pass(1ms);
  Pass(1ms);
  ASSERT_EQ(models.values.size(), 1u);
  // Rank and trophies change together and touch several pages, yet only one new model may come.
  // The casual page isn't affected and keeps its summary object.
  PlayWith(R"({"totalTrophyCount":7})", 4);
  Pass(1ms);
  Pass(1ms);
  ASSERT_EQ(models.values.size(), 2u);
  EXPECT_EQ(models.values[0]->casual_summary, models.values[1]->casual_summary);
  PlayWith(R"({"totalTrophyCount":7})", 4);
  Pass(1ms);
  Pass(1ms);
  EXPECT_EQ(models.values.size(), 2u) << "Nothing has changed.";
}

TEST_F(BattleScreenServiceTest, AFullPackOfSkullsCanStillBeOpenedWhenTheyCountForTheBattlePass) {
  EXPECT_TRUE(Screen()->has_kill_pack);
  // With the battle pass on, the pack disappears from the screen, and it returns only when the
  // pack service reports one that can be opened.
  Configure(R"({"liveEvents":{"battlepass":{"isEnabled":true}}})");
  EXPECT_FALSE(Screen()->has_kill_pack);
  packs_.for_skulls.OnNext(std::make_shared<KillPackModel>(KillPackModel{KillPackState::Open}));
  EXPECT_TRUE(Screen()->has_kill_pack);
}

TEST_F(BattleScreenServiceTest, OnlyAfterATrainingBattleTheCagesOpenWithTheMenu) {
  // Without the setting the call must do nothing; with it, the same call opens the list of
  // training battles.
  Service().ReturnToTraining();
  EXPECT_THAT(training_.opened, IsEmpty());
  Configure(R"({"frontend":{"openBattleSelectionScreen":true}})");
  Service().ReturnToTraining();
  EXPECT_THAT(training_.opened, ElementsAre("battles"));
}

TEST_F(BattleScreenServiceTest, CallsToTurnThePagesWaitForTheScreen) {
  // Both calls come before there is a screen. They must be kept in order and handed over as soon
  // as someone listens to snap_scroll.
  Service().ScrollToInitialScreen(/*instant=*/true);
  Service().ScrollToBattleMode(BattleMode::Tamsic, /*instant=*/false);
  const Recording scrolls(Screen()->snap_scroll);
  ASSERT_EQ(scrolls.values.size(), 2u);
  // No mode means the page the screen begins with, whichever that is.
  EXPECT_EQ(scrolls.values[0].mode, std::nullopt);
  EXPECT_EQ(scrolls.values[1].mode, BattleMode::Tamsic);

  // Taking the seasons away may change the first page, so the screen is sent back to it, this time
  // with a visible scroll rather than an instant one.
  Configure(R"({"liveEvents":{"seasons":{"isEnabled":false}}})");
  Pass();
  ASSERT_EQ(scrolls.values.size(), 3u) << "The screen may begin elsewhere now.";
  EXPECT_FALSE(scrolls.values[2].mode || scrolls.values[2].instant);

  // This replaces the override above, so the seasons are on again and another way back is sent.
  Configure(R"({"frontend":{"defaultBattleMode":"Ranked"}})");
  Pass();
  // Only that more scrolls came is checked, not how many; the number is kept to show that the next
  // change adds none.
  const std::size_t ways_back = scrolls.values.size();
  EXPECT_GT(ways_back, 3u);
  Configure();
  Pass();
  EXPECT_EQ(scrolls.values.size(), ways_back) << "Where the last battle was begun is forgotten with a new rank.";
}

}  // namespace
}  // namespace OrvikGames::Tamsic
