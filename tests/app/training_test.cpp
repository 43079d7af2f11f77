/*
 * Plays through the training cages in a running client: choose a faction, win its battles, collect
 * the prizes in order. Enter comes first in a test, and OpenCage then leads over the faction
 * screen to the battle screen. Victories are made on the server or through the API instead of
 * being fought, and the tests watch the screens follow. A prize has to be collected before the
 * next battle comes up, so SeeAward must play the award to its end before the titles are read.
 */
#include "api/i_tamsic_api.h"
#include "api/i_training_cages_api.h"
#include "api/records/training_cages.h"
#include "engine/scene/scene_object.h"
#include "frontend/training/i_training_cages_service.h"
#include "server/world/events.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// The training cages, from the faction to the prize of its last battle.
class TrainingWalkTest : public GameTest {
 protected:
  void Enter() {
    LaunchIntoMenu({.config_overrides = {{R"({"frontend":{"isFocusStoreEnabled":false}})"}},
                    .player = LocalPlayers::past_tutorial});
    client_->SetWindowSize({540, 960});
    client_->StepFor(2s);
    DeclineOffer();
  }
  // Half a minute of waiting, because some conditions depend on an answer of the server and on
  // animations before it shows.
  void Await(const std::function<bool()>& condition) { client_->StepUntil(condition, 30s); }
  void AwaitDialog(const char* dialog) {
    Await([&] { return client_->IsShown(dialog); });
    // Being shown is not enough for a click: the dialog gets a second to finish its entrance.
    client_->StepFor(1s);
  }
  void OpenCage(const char* faction) {
    client_->Get<ITrainingCagesService>().ShowFactionSelectionScreen();
    AwaitDialog("FactionSelectionScreen");
    // The path names the screen as well, so that the faction's button is found there and not
    // elsewhere.
    client_->Click(Format("FactionSelectionScreen/{0}", faction));
    client_->StepFor(500ms);
    client_->Click("factionSelectButton");
    AwaitDialog("BattleSelectionScreen");
  }
  void SeeAward() {
    AwaitDialog("Gacha");
    // One press of the back key may only skip a part of the award, so it is repeated every second
    // until the award is gone.
    for (; client_->IsShown("Gacha"); client_->StepFor(1s)) client_->Back();
  }
};

TEST_F(TrainingWalkTest, EachVictoryBringsAPrizeAndOpensTheNextBattle) {
  Enter();
  OpenCage("vigilar");  // where the first battle has been won
  EXPECT_EQ(client_->TextOf("battleTitle"), "Battle 1");
  client_->Click("rewardButton");
  SeeAward();
  EXPECT_EQ(client_->TextOf("battleTitle"), "Battle 2");
  EXPECT_TRUE(client_->IsUsable("BattleSelectionScreen/warButton"));
  EXPECT_FALSE(client_->IsUsable("rewardButton"));

  // Battles are counted from 0 here, so 1 is the "Battle 2" of the title. The victory is reported
  // without a fight, and the open screen has to notice it by itself.
  Win(client_->Get<ITamsicApi>().TrainingCages().StartMatch("CAGE_VIGILAR", 1));
  Await([&] { return client_->IsUsable("rewardButton"); });
  client_->Click("previousBattleButton");
  client_->Step(2);
  // Back at the first battle, whose prize was taken at the start of the test.
  EXPECT_EQ(client_->TextOf("rewardButton/buttonText"), "Collected");
  client_->Back();
  AwaitDialog("FactionSelectionScreen");
  // Two of three battles are won, although the prize of the second still waits.
  EXPECT_EQ(client_->TextOf("FactionSelectionScreen/progressText"), "2/3");
}

TEST_F(TrainingWalkTest, PrizesAreClaimedOneAfterTheOtherWithoutAPause) {
  Enter();
  // Both victories exist before the cage opens, so two prizes are waiting at once.
  for (int i = 0; i < 2; ++i) Server().Take(Shortcut::WinCageBattles);
  OpenCage("hivrel");
  for (const char* const title : {"Battle 1", "Battle 2"}) {
    EXPECT_EQ(client_->TextOf("battleTitle"), title);
    // After the first award the screen moves on to the next battle, and its button needs a moment
    // to become usable.
    Await([&] { return client_->IsUsable("rewardButton"); });
    client_->Click("rewardButton");
    SeeAward();
  }
}

TEST_F(TrainingWalkTest, ANewRankIsCelebratedAboveTheCageSinceThePrizesWaitBehindIt) {
  Enter();
  OpenCage("vigilar");
  // The rank arrives while the cage is open, which must not put off its celebration until the
  // player is back in the menu.
  Server().Take(Shortcut::GiveRank);
  AwaitDialog("RankUp");
  for (; client_->IsShown("RankUp"); client_->StepFor(1s)) client_->Back();
  client_->Click("rewardButton");
  SeeAward();
  EXPECT_EQ(client_->TextOf("battleTitle"), "Battle 2");
}

TEST_F(TrainingWalkTest, TheButtonsOfTheFactionsTellWhatWaitsThere) {
  Enter();
  client_->Get<ITrainingCagesService>().ShowFactionSelectionScreen();
  AwaitDialog("FactionSelectionScreen");
  EXPECT_EQ(client_->TextOf("FactionSelectionScreen/vigilar/badgeText"), "1");
  EXPECT_FALSE(client_->IsShown("FactionSelectionScreen/grukk/callToAction"));
  EXPECT_EQ(client_->SpriteOf("FactionSelectionScreen/aurelan/icon"), "art/icons/crown");
  EXPECT_EQ(client_->SpriteOf("FactionSelectionScreen/grukk/icon"), "art/icons/crownOpen");

  // Replaces the cages that the client knows by the named ones from the world's own data. The
  // server is not asked, so the open screen has to follow the repository alone.
  const auto open = [this](const std::vector<const char*>& ids) {
    TrainingCagesResponse cages;
    for (const char* const id : ids) cages.training_cages[id] = *World::TrainingCages().training_cages.Find(id);
    client_->Get<GameStateRepository>().SetTrainingCages(std::make_shared<const TrainingCagesResponse>(cages));
    client_->Step(2);
  };
  // The faction shown before may be gone, so the selection has to move to the one that is left.
  open({"CAGE_GRUKK"});
  EXPECT_FALSE(client_->IsShown("FactionSelectionScreen/vigilar"));
  EXPECT_EQ(client_->TextOf("FactionSelectionScreen/factionTitle"), "The Grukk");
  // With no cage at all there is nothing to select, and the button must not lead anywhere.
  open({});
  EXPECT_FALSE(client_->IsUsable("factionSelectButton"));
  open({"CAGE_VIGILAR"});
  EXPECT_TRUE(client_->IsShown("FactionSelectionScreen/vigilar"));
}

TEST_F(TrainingWalkTest, AdviceIsATextATraitOrACard) {
  Enter();
  OpenCage("grukk");
  client_->Click("battlePopupButton");
  AwaitDialog("BattleBriefing");
  std::string seen;
  for (const SceneObject* const advice : client_->Find("battleBriefingWidgetContainer").Children()) {
    // Every piece of advice holds several views, of which one should be active. Joining the names
    // of the active ones checks their number and their order together.
    for (const SceneObject* const part : advice->Children()) {
      if (part->IsActive()) seen += part->Name() + ' ';
    }
  }
  EXPECT_EQ(seen, "textView traitView cardView ");
}

TEST_F(TrainingWalkTest, ThePlayerIsBackAtTheCageAfterTheBattle) {
  Enter();
  OpenCage("hivrel");
  client_->Click("BattleSelectionScreen/warButton");
  AwaitDialog("DeckSummary");
  client_->Click("deployButton");
  ReachBattle();
  // Cuts the battle short, which is enough to come back from it.
  client_->Get<IBattleService>().Disconnect();
  AwaitDialog("BattleSelectionScreen");
  EXPECT_EQ(client_->TextOf("BattleSelectionScreen/factionTitle"), "The Hivrel");

  // A second launch: the cage does not open by itself again, but the faction chosen last is still
  // selected.
  Enter();
  EXPECT_FALSE(client_->IsShown("BattleSelectionScreen")) << "That was another day.";
  client_->Get<ITrainingCagesService>().ShowFactionSelectionScreen();
  AwaitDialog("FactionSelectionScreen");
  EXPECT_EQ(client_->TextOf("FactionSelectionScreen/factionTitle"), "The Hivrel");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
