/*
 * Walks a fresh player through the tutorial and checks that each stage opens the next. The fixture
 * turns the client's controls into small steps, which wait for something to appear, click it and
 * let a moment pass, so that a test reads as a list of presses. Steps that ask for a highlight
 * also check that the player is shown the way. The order of the steps counts, as each starts from
 * the progress the earlier ones made, even across a new launch.
 */
#include "api/records/player_profile.h"
#include "foundation/types/constants.h"
#include "frontend/cards/collection/card_texts.h"
#include "frontend/cards/decks/deck_screen_models.h"
#include "game/state/battle_start_options.h"
#include "game/state/i_game_state_service.h"
#include "ui/dialogs/i_dialog_service.h"

#include "packs_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// How the game teaches itself, from the first start on: at each step, what glows is the way on.
class NewPlayerTest : public PacksWalkTest {
 protected:
  void Start() { Launch({.player = LocalPlayers::fresh}); }

  // Tabs that are there while the loading screen still shows do not count, so both are asked for.
  void AwaitMenu() {
    client_->StepUntil([&] { return client_->IsShown("tabs") && !client_->IsShown("loadingScreen"); });
    client_->StepFor(3s);
  }

  void See(const char* what) {
    Await([&] { return client_->IsShown(what); });
    client_->StepFor(1s);
  }
  // Hides the Press of PacksWalkTest: this one waits until the control can be used and clicks
  // once, while that one clicks until a condition holds. SeeAllCards belongs to the base and goes
  // on using the other.
  void Press(const std::string& button) {
    Await([&] { return client_->IsShown(button) && client_->IsUsable(button); });
    client_->Click(button);
    client_->StepFor(1s);
  }
  // For "slot0" it first waits for "slot0/highlight", so a button that works without glowing does
  // not pass.
  void PressWhatGlows(const std::string& button) {
    See(Format("{0}/highlight", button).c_str());
    Press(button);
  }

  // The one that has begun.
  void WinBattle() {
    ReachBattle();
    // The stream has to give the running battle as soon as it is recorded, for no step lies
    // between this and at(0). Its join token then tells which battle to settle.
    const Recording battles(client_->Get<IGameStateService>().BattleSceneStartOptions());
    Settle(battles.values.at(0)->find_match_response.join_token);
    client_->Get<IBattleService>().Disconnect();
    AwaitMenu();
  }

  void OpenPack() {
    // The slot is pressed twice: this press asks for the glow, the second, six seconds later, only
    // for a usable slot, and the cards follow that one.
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
  void SeeRankUp() {
    See("RankUp");
    // The qualified name reaches the hidden Press, which repeats the click until the screen has
    // gone.
    PacksWalkTest::Press("RankUp/onwardsButton", [&] { return !client_->IsShown("RankUp"); });
    client_->StepFor(1s);
  }

  void AddBodyguard() {
    // Cards are pressed by the name they show, so the name comes from the screen's own model: the
    // first bodyguard in the first deck's collection.
    const auto& deck = *client_->Find("EditDeck").FindBelow<ViewModelOf<EditDecksModel>>()->Model()->decks.at(0);
    Press(client_->Get<CardTexts>().NameOf(*deck.bodyguard_collection.at(0)));
    Press("selectButton");
  }
};

class TutorialTest : public NewPlayerTest, public testing::WithParamInterface<bool> {
 protected:
  // The client may end without a word at any step, and the player comes back later.
  void MayPause() {
    if (!GetParam()) return;
    // Launches the same player again; what follows relies on his progress having outlived the
    // client.
    Start();
    AwaitMenu();
  }
};
INSTANTIATE_TEST_SUITE_P(, TutorialTest, testing::Bool(),
                         [](auto& info) { return info.param ? "WithPauses" : "AtOneGo"; });

TEST_P(TutorialTest, LeadsFromTheFirstStartToTheShop) {
  Start();
  WinBattle();
  MayPause();
  EXPECT_FALSE(client_->IsUsable("warButton"));
  EXPECT_EQ(client_->TextOf("ownNamePlate/nameText"), "Newcomer");
  OpenPack();
  MayPause();

  PressWhatGlows("warButton");
  Press("DeckSummary/ftueDismissButton");
  PressWhatGlows("DeckSummary/deployButton");
  WinBattle();
  MayPause();
  OpenPack();
  MayPause();

  // The first objective brings a rank, and that a place for a fourth bodyguard.
  EXPECT_FALSE(client_->IsUsable("warButton"));
  ClaimObjective();
  SeeRankUp();
  MayPause();
  PressWhatGlows("warButton");
  client_->TypeInto("FTUENameEntry/playerNameInputField", "Newcomer");
  Press("FTUENameEntry/onwardsButton");
  // With the fourth place still empty the deck cannot be deployed; the glow leads to the editor
  // instead.
  EXPECT_FALSE(client_->IsUsable("DeckSummary/deployButton"));
  PressWhatGlows("DeckSummary/editDeckButton");
  AddBodyguard();
  PressWhatGlows("EditDeck/deployButton");
  WinBattle();
  MayPause();

  // The third pack brings copies of a card, and leads to it.
  OpenPack();
  MayPause();
  See("MainCardsCollectionControl/highlight");
  // Clicked by position, so that whatever lies under the glow gets the press.
  client_->ClickAt(client_->PlaceOf("MainCardsCollectionControl/highlight"));
  PressWhatGlows("UpgradeScreen/upgradeButton");
  Press("TutorialTraits/confirmButton");
  client_->Back();
  Press("FTUEMetaLoop/confirmButton");
  See("AccountLoginScreen");
  client_->Back();
  MayPause();

  // What he has learnt completes the second objective, and two more battles the third, which brings the shop.
  ClaimObjective();
  client_->Back();
  for (int battle = 0; battle < 2; ++battle) {
    Press("warButton");
    Press("DeckSummary/deployButton");
    WinBattle();
    MayPause();
  }
  ClaimObjective();
  SeeRankUp();
  MayPause();
  Press("tabs/MainShopControl");
}

TEST_F(NewPlayerTest, GoesOnWithTheFirstBattleAfterLeavingIt) {
  const auto token = [this] {
    ReachBattle();
    const Recording battles(client_->Get<IGameStateService>().BattleSceneStartOptions());
    return battles.values.at(0)->find_match_response.join_token;
  };
  Start();
  const std::string begun = token();
  const std::filesystem::path saved = home_.Path() / "private/battleSave";
  // Launching before the token is in the file would leave the client nothing to resume. Until the
  // file exists, value_or gives an empty text and the wait goes on.
  client_->StepUntil([&] { return ReadFile(saved).value_or("").find(begun) != std::string::npos; });
  Start();
  EXPECT_EQ(token(), begun);
}

TEST_F(NewPlayerTest, IsToldOnceWhatHigherRanksOpen) {
  Enter(LocalPlayers::graduate);
  Server().Take(Shortcut::GiveRank);
  SeeRankUp();
  Press("FTUECampaignPreview/confirmButton");
  Press("ClansWelcomeScreen/confirmButton");

  Server().Take(Shortcut::GiveRank);
  SeeRankUp();
  EXPECT_FALSE(client_->IsShown("CampaignFirstTime"));
  client_->Click("tabs/LiveEventScreen");
  Press("CampaignFirstTime/confirmButton");
  client_->Click("tabs/MainBattleControl");

  // The seasons wait until he has joined one.
  Server().Take(Shortcut::GiveRank);
  SeeRankUp();
  DeclineOffer();
  TurnTo(BattleMode::Ranked);
  Press("warButton");
  client_->Back();
  Press("SeasonFirstTime/confirmButton");

  // A second launch of the same player: the screens confirmed above must not come back.
  Enter(LocalPlayers::graduate);
  client_->Click("tabs/LiveEventScreen");
  client_->StepFor(2s);
  EXPECT_THAT(client_->Get<IDialogService>().GetDialogStackSceneNames(), testing::IsEmpty());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
