#include "api/i_tamsic_api.h"
#include "api/i_training_cages_api.h"
#include "frontend/training/i_training_cages_service.h"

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
  void Await(const std::function<bool()>& condition) { client_->StepUntil(condition, 30s); }
  void AwaitDialog(const char* dialog) {
    Await([&] { return client_->IsShown(dialog); });
    client_->StepFor(1s);
  }
  void OpenCage(const char* faction) {
    client_->Get<ITrainingCagesService>().ShowFactionSelectionScreen();
    AwaitDialog("FactionSelectionScreen");
    client_->Click(Format("FactionSelectionScreen/{0}", faction));
    client_->StepFor(500ms);
    client_->Click("factionSelectButton");
    AwaitDialog("BattleSelectionScreen");
  }
  std::string Title() const { return client_->TextOf("battleTitle"); }
};

TEST_F(TrainingWalkTest, EachVictoryBringsAPrizeAndOpensTheNextBattle) {
  Enter();
  OpenCage("grukk");
  EXPECT_EQ(client_->TextOf("BattleSelectionScreen/factionTitle"), "The Grukk");
  for (const char* const title : {"Battle 1", "Battle 2", "Battle 3"}) {
    SCOPED_TRACE(title);
    EXPECT_EQ(Title(), title);
    EXPECT_TRUE(client_->IsUsable("BattleSelectionScreen/warButton"));
    EXPECT_FALSE(client_->IsUsable("rewardButton"));
    Win(client_->Get<ITamsicApi>().TrainingCages().StartMatch("CAGE_GRUKK", title[7] - '1'));
    Await([&] { return client_->IsUsable("rewardButton"); });
    client_->Click("rewardButton");
    Await([&] { return client_->IsShown("Gacha"); });
    while (client_->IsShown("Gacha")) {
      client_->StepFor(1s);
      client_->Back();
    }
    client_->StepFor(1s);
  }
  EXPECT_EQ(client_->TextOf("rewardButton/buttonText"), "Collected");
  client_->Back();
  Await([&] { return !client_->IsShown("BattleSelectionScreen"); });
  EXPECT_EQ(client_->TextOf("FactionSelectionScreen/progressText"), "3/3");
}

TEST_F(TrainingWalkTest, ThePlayerIsBackAtTheCageAfterTheBattle) {
  Enter();
  OpenCage("hivrel");
  client_->Click("BattleSelectionScreen/warButton");
  AwaitDialog("DeckSummary");
  client_->Click("deployButton");
  ReachBattle();
  LeaveBattle();
  AwaitDialog("BattleSelectionScreen");
  EXPECT_EQ(client_->TextOf("BattleSelectionScreen/factionTitle"), "The Hivrel");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
