/*
 * Turns the pages of battle modes by button, by drag and by the end of a battle, and checks that
 * the title and the button in view belong together. ExpectPage() waits for a page, and the pauses
 * after it let one turn settle before the next begins.
 */
#include "game/state/i_game_state_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// The page of battles, from which they begin and to which they lead back.
class HomeTest : public GameTest {
 protected:
  void ExpectPage(const char* title, const char* button) {
    // Both must hold in the same frame, so a title that arrives ahead of its button is not enough.
    client_->StepUntil(
        [&] { return Shows(title) && client_->TextOf("MainBattleControl/warButton/buttonText") == button; });
  }
};

TEST_F(HomeTest, TheButtonSaysWhatItDoesOnThePageInView) {
  LaunchIntoMenu();
  client_->Click("tabs/MainBattleControl");
  ExpectPage("Open battle", "To war");
  EXPECT_FALSE(client_->IsShown("previousScreen"));
  client_->Click("nextScreen");
  ExpectPage("Ranked season", "Claim");
  client_->StepFor(1s);
  // Dragging to the left goes on to the next page, just as the button does.
  client_->Drag("modePages", {-100, 0});
  ExpectPage("Tamsic season", "Join");
  client_->StepFor(1s);
  client_->Click("nextScreen");
  ExpectPage("Training", "Enter");
  client_->StepFor(1s);
  EXPECT_FALSE(client_->IsShown("nextScreen"));
  client_->Click("MainBattleControl/warButton");
  client_->StepUntil([&] { return client_->IsShown("FactionSelectionScreen"); });
}

TEST_F(HomeTest, ADragTurnsTheModesAndBeyondTheirEndsTheTabs) {
  LaunchIntoMenu();
  client_->Click("tabs/MainBattleControl");
  ExpectPage("Open battle", "To war");
  client_->StepFor(1s);
  client_->Drag("modePages", {-100, 0});
  ExpectPage("Ranked season", "Claim");
  client_->StepFor(1s);
  client_->Drag("modePages", {100, 0});
  ExpectPage("Open battle", "To war");
  client_->StepFor(1s);
  // The first mode has none before it, so the same direction that turned back a page now leads to
  // the neighbouring tab.
  client_->Drag("modePages", {150, 0});
  client_->StepUntil([&] { return client_->IsShown("tabs/MainCardsCollectionControl/glow"); });
}

TEST_F(HomeTest, ItBeginsWithTheModeOfThePlayersRankHoweverLateThatIsKnown) {
  // Holding the launch lets the fault be in place before the first call, so the rank is still
  // unknown when the menu appears.
  LaunchAndHold({.config_overrides = {{R"({"defaultBattleMode":{"defaultBattleModes":[{"battleMode":"Ranked"}]}})"}}});
  Subscription slow = SwitchOn({.kind = Fault::Slow, .path = "/leaderboards", .delay = 1h});
  Reach("Open battle");
  slow.Dispose();
  ExpectPage("Ranked season", "Claim");
}

TEST_F(HomeTest, AfterABattleThePageOfItsModeIsInView) {
  LaunchIntoMenu();
  // War comes last because its page is the one the menu begins with: only after other modes does
  // it show that the page was chosen.
  for (const auto& [mode, title, button] : {std::tuple{GameMode::Tamsic, "Tamsic season", "Join"},
                                            {GameMode::Ranked, "Ranked season", "Claim"},
                                            {GameMode::War, "Open battle", "To war"}}) {
    const Shared<BattleStartOptions> battle = SilentBattle();
    battle->game_mode = mode;
    client_->Get<IGameStateService>().StartBattle(battle);
    // Waits until the old menu is gone, or its page could be taken for that of the new one.
    client_->StepUntil(
        [&] { return client_->Get<Scenes>().Find("Battle") && !client_->Get<Scenes>().Find("GameMain"); });
    client_->Get<IBattleService>().Disconnect();
    ExpectPage(title, button);
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
