/*
 * Shows the battle pass widget, tier and reward on a test stage and reads back what a player would
 * see. Each test loads a layout by its path, finds the view model by name, gives it a hand-made
 * model and steps the client before it looks at texts, visible parts or sizes. Most tests give one
 * view several models in turn, so they also check that nothing of the previous model is left
 * behind.
 */
#include "assets/install.h"
#include "engine/loop/clock.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/install.h"
#include "foundation/types/localisation_keys.h"
#include "frontend/contracts/i_card_viewer_service.h"
#include "frontend/events/battlepass/battlepass_progress_widget_view_model.h"
#include "frontend/events/battlepass/battlepass_row_views.h"
#include "frontend/events/battlepass/install.h"
#include "frontend/plates/install.h"
#include "frontend/rewards/install.h"
#include "frontend/rewards/reward_model.h"
#include "frontend/social/cosmetics/install.h"
#include "support/fake_card_viewer.h"
#include "support/fake_collection.h"
#include "support/fake_customisations.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// One object stands in for the audio, card viewer and collection services. Sounds are ignored and
// the trait screen yields no dialog.
struct Services final : IAudioService, FakeCardViewer, FakeCollection {
  void TriggerEvent(int) override {}
  Shared<IDialog> ShowTraitDisplayScreen(const std::vector<ExplainedTrait>&, bool) override { return nullptr; }
};

class BattlepassViewsTest : public StageTest {
 protected:
  // The stage gets its game through install_, so everything the layouts need is registered here.
  // The services are passed by address and remain members of the test.
  BattlepassViewsTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      for (const auto install :
           {InstallAssets, InstallBattlepass, InstallControls, InstallRewards, InstallCosmetics, InstallPlates}) {
        game.ComponentsOf(install);
      }
      BindPool<BattlepassRewardViewModel::Pool>(game, "events/battlepass/reward");
      game.Instance(&services_).As<IAudioService, ICardViewerService, ICollectionService>();
      game.Instance<ICustomisationService*>(&customisations_);
    };
  }

  // Those of the parts that are seen.
  std::vector<std::string> Shown(const std::vector<std::string>& parts) {
    std::vector<std::string> shown;
    for (const std::string& part : parts) {
      if (Client().IsShown(part)) shown.push_back(part);
    }
    return shown;
  }

  Services services_;
  FakeCustomisations customisations_;
};

TEST_F(BattlepassViewsTest, PointsThatFlyInCountIntoTheNextTier) {
  Show(R"(<include file="events/battlepass/widget" name="bar"/>)");
  auto& bar = The<BattlepassProgressWidgetViewModel>("bar");
  const auto model = std::make_shared<BattlepassProgressWidgetModel>();
  // The same model object is raised from 4 to 7 and set again each time, while its level infos
  // stay as they are. Past the 5 of the current tier the view has to carry over: 6 - 5 = 1 of the
  // next tier's 8. Level and tier count from zero, so {5, 0, 2} reads as level 1, tier III.
  model->current_progress = 4;
  model->current_level_info = {5, 0, 2};
  model->next_level_info = {8, 1, 0};
  // Without an end in the future the widget would show its ended state instead of the progress.
  model->end_time = Get<Clock>().Now() + 1h;
  for (const auto& [level, progress] : {std::pair("Level 1, tier III", "4/5"),
                                        {"Level 1, tier III", "5/5"},
                                        {"Level 2, tier I", "1/8"},
                                        {"Level 2, tier I", "2/8"}}) {
    bar.SetModel(model);
    Client().Step();
    EXPECT_EQ(Client().TextOf("levelProgressText"), level);
    EXPECT_EQ(Client().TextOf("currentProgressText"), progress);
    ++model->current_progress;
  }
}

TEST_F(BattlepassViewsTest, TheWidgetFollowsThePassFromItsStartToItsEnd) {
  Show(R"(<include file="events/battlepass/widget" name="bar"/>)");
  const std::vector<std::string> parts = {"startingContainer", "defaultContainer", "endsInContainer", "endedContainer",
                                          "ftueLock"};
  const auto model = std::make_shared<BattlepassProgressWidgetModel>();
  auto& bar = The<BattlepassProgressWidgetViewModel>("bar");
  bar.SetModel(model);
  // A model with nothing set counts as ended. As is_entry is still false, the text says that no
  // pass runs; with it set, the last check finds the text for a pass that is over.
  EXPECT_THAT(Shown(parts), ElementsAre("endedContainer"));
  EXPECT_EQ(Client().TextOf("endedText"), "No pass runs now. The next one will come.");
  const Instant now = Get<Clock>().Now();
  model->is_entry = true;
  model->title = "Embers";
  // The pass starts after 10 seconds and ends after 30, and its end is announced in the last 5.
  // The clock then stands at 11 (running), 26 (4 seconds left, so announced) and 31 (over). The
  // model is not set again for these changes: the view follows the clock on its own.
  model->start_time = now + 10s;
  model->end_time = now + 30s;
  model->end_time_display = 5s;
  bar.SetModel(model);
  EXPECT_THAT(Shown(parts), ElementsAre("startingContainer"));
  Client().StepFor(11s);
  EXPECT_THAT(Shown(parts), ElementsAre("defaultContainer"));
  Client().StepFor(15s);
  EXPECT_THAT(Shown(parts), ElementsAre("defaultContainer", "endsInContainer"));
  model->ftue_unlock_rank = 4;
  bar.SetModel(model);
  // The lock takes the place of the announcement, though it stays visible beside the ended state.
  // Ranks count from zero, so 4 is shown as 5.
  EXPECT_THAT(Shown(parts), ElementsAre("defaultContainer", "ftueLock"));
  EXPECT_EQ(Client().TextOf("ftueLockText"), "5");
  Client().StepFor(5s);
  EXPECT_THAT(Shown(parts), ElementsAre("endedContainer", "ftueLock"));
  EXPECT_EQ(Client().TextOf("endedText"), "This pass is over.");
}

TEST_F(BattlepassViewsTest, ATierHasATileForEachTrack) {
  Show(R"(<object size="1024 900"><include file="events/battlepass/tier" name="tier" width="1024"/></object>)");
  float height_of_a_line = 0;
  // Two tracks must come first, because they give the height of one line for the other cases.
  // Going from 5 to 1 checks that surplus tiles disappear.
  for (const int tracks : {2, 3, 5, 1}) {
    const auto tier = std::make_shared<BattlepassTierModel>();
    for (int i = 1; i <= tracks; ++i) {
      const auto reward = std::make_shared<BattlepassRewardModel>();
      reward->reward_model =
          std::make_shared<RewardModel>(RewardModel{.reward_type = RewardType::Currency, .amount = 100 * i});
      tier->battlepass_reward_models.push_back(Return(reward));
    }
    The<BattlepassTierViewModel>("tier").SetModel(tier);
    Client().Step(2);
    for (int i = 1; i <= 5; ++i) {
      // The comparison on the right becomes 1 or 0: each track's amount appears exactly once and
      // amounts beyond the last track not at all.
      EXPECT_EQ(std::ranges::count(Client().Texts(), Format("x{0}", 100 * i)), i <= tracks) << tracks;
    }
    const float height = The<BattlepassTierViewModel>("tier").Object().GetRect().size.y;
    if (tracks == 2) height_of_a_line = height;
    // Integer division rounds up to whole lines: 3 tracks take (3 + 1) / 2 = 2 lines, 5 take 3,
    // and a single one takes a full line.
    EXPECT_EQ(height, height_of_a_line * static_cast<float>((tracks + 1) / 2)) << "Two lie side by side.";
  }
}

TEST_F(BattlepassViewsTest, ARewardSaysWhatCanBeDoneWithIt) {
  Show(R"(<include file="events/battlepass/reward" name="reward"/>)");
  const std::vector<std::string> marks = {"unclaimableBG", "claimableBG", "claimedBG", "lockIcon", "claimButton"};
  using Marks = std::vector<std::string>;
  // Claimed outranks claimable: with both set, just the claimed background is left and the button
  // is gone. A reward of type None shows none of the marks, even when it is locked.
  const struct {
    RewardType type;
    bool claimable, locked, claimed;
    Marks shown;
  } cases[] = {
      {RewardType::Currency, true, false, false, {"claimableBG", "claimButton"}},
      {RewardType::Currency, true, false, true, {"claimedBG"}},
      {RewardType::Currency, false, true, false, {"unclaimableBG", "lockIcon"}},
      {RewardType::Currency, false, false, false, {"unclaimableBG"}},
      {RewardType::None, false, true, false, {}},
  };
  int claims = 0;
  for (const auto& [type, claimable, locked, claimed, shown] : cases) {
    const auto model = std::make_shared<BattlepassRewardModel>();
    model->reward_model = std::make_shared<RewardModel>(RewardModel{.reward_type = type, .claimed = claimed});
    model->claimable = claimable;
    model->locked = locked;
    model->on_reward_clicked += [&] { ++claims; };
    The<BattlepassRewardViewModel>("reward").SetModel(model);
    Client().Step();
    EXPECT_EQ(Shown(marks), shown);
    if (Client().IsShown("claimButton")) Client().Click("claimButton");
  }
  // The button appears in the first case alone, so a single press is counted over all five.
  EXPECT_EQ(claims, 1);
}

TEST_F(BattlepassViewsTest, NoNameOfARewardBreaksWithinAWord) {
  Show(R"(<include file="events/battlepass/reward" name="reward"/>)");
  // Besides the keys of the customisations and currencies there is one long word given as it is,
  // the hardest case for a line break.
  std::vector<std::string> names = {"SHOP_CATEGORY_CARDS", "TRUE_WILD_CARDS", "Sonnenlanzenreiterin"};
  for (const auto& [type, key] : ConvertIdToLocalisationKey::Customisation()) names.push_back(key);
  for (const auto& [id, key] : ConvertIdToLocalisationKey::Currencies()) names.push_back(key);
  for (const char* const language : {"English", "German"}) {
    Client().SetLanguage(language);
    for (const std::string& name : names) {
      const auto model = std::make_shared<BattlepassRewardModel>();
      model->reward_model = std::make_shared<RewardModel>(RewardModel{name, RewardType::Pack});
      // A claimable reward also shows its button, so the name is checked with the button in place.
      model->claimable = true;
      The<BattlepassRewardViewModel>("reward").SetModel(model);
      Client().Step();
      EXPECT_THAT(Client().CrampedTexts(), IsEmpty()) << language << ' ' << name;
    }
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
