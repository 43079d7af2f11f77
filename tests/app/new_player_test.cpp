#include "api/records/player_profile.h"
#include "foundation/types/constants.h"
#include "frontend/cards/collection/card_texts.h"
#include "frontend/cards/decks/deck_screen_models.h"
#include "game/state/battle_start_options.h"
#include "game/state/i_game_state_service.h"

#include "packs_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

// How the game teaches itself, from the first start on: at each step, what glows is the way on.
class NewPlayerTest : public PacksWalkTest {
 protected:
  void Start() {
    Launch({.player = LocalPlayers::fresh});
    client_->SetWindowSize({540, 960});
  }

  // The client ends without a word, and the player comes back later.
  void ComeBack() {
    Launch({.player = LocalPlayers::fresh});
    client_->SetWindowSize({540, 960});
    client_->StepUntil([&] { return client_->IsShown("tabs") && !client_->IsShown("loadingScreen"); });
    client_->StepFor(2s);
  }

  void See(const char* what) {
    Await([&] { return client_->IsShown(what); });
    client_->StepFor(1s);
  }
  void Press(const std::string& button) {
    Await([&] { return client_->IsShown(button) && client_->IsUsable(button); });
    client_->Click(button);
    client_->StepFor(1s);
  }
  void PressWhatGlows(const std::string& button) {
    See(Format("{0}/highlight", button).c_str());
    Press(button);
  }

  // The one that has begun.
  void WinBattle() {
    ReachBattle();
    const Recording battles(client_->Get<IGameStateService>().BattleSceneStartOptions());
    Settle(battles.values.at(0)->find_match_response.join_token);
    client_->Get<IBattleService>().Disconnect();
    client_->StepUntil([&] { return client_->IsShown("tabs") && !client_->IsShown("loadingScreen"); });
    client_->StepFor(3s);
  }

  void OpenPack() {
    PressWhatGlows("slot0");
    client_->StepFor(6s);
    Press("slot0");
    SeeAllCards();
    client_->StepFor(1s);
  }

  void ClaimObjective() {
    PressWhatGlows("objectivesButton");
    Press("ObjectivesScreen/claimButton");
  }
};

TEST_F(NewPlayerTest, LearnsToFightToOpenPacksAndToChooseHisDeck) {
  Start();
  WinBattle();
  EXPECT_FALSE(client_->IsUsable("warButton"));
  OpenPack();

  PressWhatGlows("warButton");
  Press("DeckSummary/ftueDismissButton");
  PressWhatGlows("DeckSummary/deployButton");
  WinBattle();
  OpenPack();
  EXPECT_FALSE(client_->IsUsable("warButton"));

  ClaimObjective();
}

}  // namespace
}  // namespace OrvikGames::Tamsic
