/*
 * Runs the menu's top bar on a test stage: a profile goes into a repository bound in the engine's
 * container, the bar is loaded from its layout, and its texts, sprites and child objects are read
 * back after a step. Awards are started through ITopBarService as routines, and the handle tells
 * when a flight is over. Sounds and the claim metric land in one list, so their order can be
 * compared. ShowBar sets the profile before it loads the layout, and the bar is destroyed before
 * the state behind it.
 */
#include "api/records/card_data.h"
#include "engine/routines/routines.h"
#include "foundation/install.h"
#include "frontend/menu/i_top_bar_service.h"
#include "frontend/menu/install.h"
#include "platform/i_metrics_service.h"
#include "support/game_state.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"
#include "ui/controls/ui_path_follower.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Notes what is heard and measured.
struct Witness final : IAudioService, IMetricsService {
  void TriggerEvent(int id) override {
    // Events arrive as hashed ids, so the two names are hashed and compared to get a readable one
    // back. Other ids leave no entry.
    for (const char* const name : {"ui_skulllarge_start", "ui_skulllarge_land"}) {
      if (HashAudioEventId(name) == id) events.emplace_back(name);
    }
  }
  void StartTimer(Metric) override {}
  void StopTimer(Metric metric) override {
    if (metric == Metric::ObjectiveClaim) events.emplace_back("claimed");
  }
  void CancelTimer(Metric) override {}

  // Shared by both interfaces, which is what lets a test see that the claim is measured before the
  // sound starts.
  std::vector<std::string> events;
};

class TopBarTest : public StageTest {
 protected:
  TopBarTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      InstallControls(game);
      InstallMenu(game);
      game.Instance<IAudioService*>(&witness_);
      game.Instance<IMetricsService*>(&witness_);
    };
    Container& services = Client().GetEngine().Services();
    bound_ = services.Bind(&state_.emplace().repository);
    routines_.emplace();
  }

  // The order matters: routines stop first, then the bar goes, then the binding to the repository,
  // and last the state that owns the repository.
  void TearDown() override {
    routines_.reset();
    if (SceneObject* const bar = Bar()) bar->Destroy();
    bound_.Dispose();
    state_.reset();
    StageTest::TearDown();
  }

  SceneObject* Bar() { return Object("canvas").Find("topBar"); }

  void ShowBar(const std::string& profile) {
    SetProfile(profile);
    Show(R"(<include file="menu/topBar"/>)");
  }
  void SetProfile(const std::string& members) {
    // This replaces the whole profile, so members that are not named fall back to their defaults.
    state_->repository.SetPlayerProfile(ProfileWith(members));
    Client().Step();
  }
  void SetHonourRankUnlock(int rank) {
    auto cards = std::make_shared<CardData>();
    cards->consts.honour_ranks_unlock_rank = rank;
    state_->repository.SetCardData(cards);
    Client().Step();
  }

  RoutineHandle Award(int xp) { return routines_->Start(Get<ITopBarService>().XPRewardAnimStart(xp)); }
  std::string Progress() { return Client().TextOf("progressText"); }

  Witness witness_;
  std::optional<GameState> state_;
  Subscription bound_;
  std::optional<RoutineRunner> routines_;
};

TEST_F(TopBarTest, ItShowsHowFarThePlayerIsAndWhatHeOwns) {
  ShowBar(R"("rank":6,"rankProgress":{"progressToNextRank":980,"requiredForNextRank":1000},
             "wallet":{"CN":12450,"GM":3})");
  // The rank is stored from zero and shown from one, so 6 reads "7".
  EXPECT_THAT(Client().Texts(), ElementsAre("980/1,000", "7", "12,450", "3"));
  // Neither rank nor wallet is named here, so the rank reads 0 + 1 and both amounts read "0".
  SetProfile(R"("rankProgress":{"progressToNextRank":0,"requiredForNextRank":50})");
  EXPECT_THAT(Client().Texts(), ElementsAre("0/50", "1", "0", "0"));
}

TEST_F(TopBarTest, HonourRanksHaveALookOfTheirOwn) {
  const struct {
    int unlock, rank;
    const char *text, *icon;
    // The crown needs an unlock rank other than 0 and a rank that has reached it: 9 of 10 has
    // none, 10 of 10 has one, and with 0 even rank 10 has none. The icon is the same in these
    // cases.
    bool is_crowned;
  } cases[] = {{10, 9, "10", "art/unlocks/rank", false},
               {10, 10, "11", "art/unlocks/rank", true},
               {0, 10, "11", "art/unlocks/rank", false}};
  ShowBar("");
  for (const auto& [unlock, rank, text, icon, is_crowned] : cases) {
    SetHonourRankUnlock(unlock);
    SetProfile(Format(R"("rank":{0})", rank));
    EXPECT_EQ(Client().TextOf("rankText"), text);
    EXPECT_EQ(Client().SpriteOf("rankIcon"), icon);
    EXPECT_EQ(Client().IsShown("crown"), is_crowned);
  }
}

TEST_F(TopBarTest, ExperienceFliesIntoTheRankWhichThenCountsUp) {
  ShowBar(R"("rankProgress":{"progressToNextRank":900,"requiredForNextRank":1000})");
  const RoutineHandle award = Award(60);
  Client().Step();
  EXPECT_EQ(Client().TextOf("xpRewardText"), "+60 XP");
  EXPECT_EQ(Progress(), "900/1,000");
  EXPECT_THAT(witness_.events, ElementsAre("claimed", "ui_skulllarge_start"));
  // The old progress stands during the flight. The count starts with the landing, so 900 + 60 =
  // 960 is read two steps after the routine has ended.
  Client().StepUntil([&] { return award.HasEnded(); }, 3s);
  EXPECT_THAT(witness_.events, ElementsAre("claimed", "ui_skulllarge_start", "ui_skulllarge_land"));
  Client().Step(2);
  EXPECT_EQ(Progress(), "960/1,000");
  Client().StepFor(200ms);
  EXPECT_FALSE(Bar()->Find("xpReward"));

  // The next one adds to that, but the bar is full before the rank goes up.
  const RoutineHandle next = Award(60);
  // 960 + 60 would be 1,020, which is held at the 1,000 required.
  Client().StepUntil([&] { return next.HasEnded(); }, 3s);
  Client().Step(2);
  EXPECT_EQ(Progress(), "1,000/1,000");
}

TEST_F(TopBarTest, TheFlightEndsWhateverHappensOnItsWay) {
  // Each accident strikes five steps into a flight. The routine must still end, or whoever waits
  // for it would hang.
  const std::function<void()> accidents[] = {
      [&] { Bar()->SetActive(false); },
      [&] { Bar()->Destroy(); },
      [&] { Bar()->Find("xpReward")->Destroy(); },
      [&] { Bar()->Find("xpReward")->GetComponent<UIPathFollower>()->Stop(); },
      [&] { Bar()->Find("rankBar")->Destroy(); },
      [&] {
        Client().SetWindowSize({480, 270});
      },
      [&] { Client().Step(1, 1h); },
  };
  for (const auto& accident : accidents) {
    // The accident before may have destroyed or hidden the bar, so each round begins with a new
    // scene.
    Get<Scenes>().Unload("Test");
    Client().Step();
    ShowBar(R"("rankProgress":{"progressToNextRank":900,"requiredForNextRank":1000})");
    const RoutineHandle award = Award(50);
    Client().Step(5);
    EXPECT_FALSE(award.HasEnded());
    accident();
    Client().StepUntil([&] { return award.HasEnded(); }, 5s);
    // A hidden bar is shown again, to see that no reward is left hanging on it. After some
    // accidents there is no bar at all.
    if (Bar()) Bar()->SetActive(true);
    Client().StepFor(1s);
    EXPECT_FALSE(Bar() && Bar()->Find("xpReward"));
  }
}

TEST_F(TopBarTest, ItFliesIntoTheBarOfADialogWhileThatIsShown) {
  SetProfile(R"("rankProgress":{"progressToNextRank":900,"requiredForNextRank":1000})");
  Show(R"(<include file="menu/topBar"/><include file="menu/topBar" name="barOfDialog"/>)");
  SceneObject& dialog = *Object("canvas").Find("barOfDialog");
  Award(50);
  // No step is needed: the routine runs up to its first wait as soon as it is started.
  EXPECT_TRUE(dialog.Find("xpReward"));
  EXPECT_FALSE(Bar()->Find("xpReward"));
  dialog.SetActive(false);
  Award(50);
  EXPECT_TRUE(Bar()->Find("xpReward"));
  // TearDown looks for "topBar" alone, so the second bar has to be removed here.
  dialog.Destroy();
}

TEST_F(TopBarTest, WithoutABarOrExperienceThereIsNoFlight) {
  EXPECT_TRUE(Award(50).HasEnded());
  EXPECT_THAT(witness_.events, IsEmpty());
  ShowBar("");
  EXPECT_TRUE(Award(0).HasEnded());
  Bar()->SetActive(false);
  EXPECT_TRUE(Award(50).HasEnded());
  // These are the awards of zero and to the hidden bar: both end the measurement without a sound.
  // The award without a bar added nothing.
  EXPECT_THAT(witness_.events, ElementsAre("claimed", "claimed"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
