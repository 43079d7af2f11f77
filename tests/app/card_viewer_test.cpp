/*
 * Walks from a scripted battle into the viewer of a card, its trait and its status effects, turns
 * the card over, and checks that the texts fit in several windows and languages. BeginBattle has
 * to come first, since the other helpers click on what the battle shows. Opening and closing
 * helpers wait until the dialog has come or gone and then a little longer, so that the next click
 * does not meet a moving screen.
 */
#include <gmock/gmock.h>

#include "engine/loop/clock.h"
#include "engine/ui/canvas.h"
#include "game/state/game_state_repository.h"
#include "server/world/cards.h"

#include "battle_walk_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::IsEmpty;

class CardViewerWalkTest : public BattleWalkTest {
 protected:
  // Until the player may attack.
  void BeginBattle(const std::string& script) {
    LaunchIntoMenu();
    StartMockBattle(script);
    Await("WarlordIntro/continueButton");
    client_->Click("WarlordIntro/continueButton");
    Await("surrenderButton");
  }

  // Sets the scale anew at each look, and back to 1 when the control is there, so that the last
  // second passes at the usual pace. A control beneath the loading screen does not count, even if
  // it is shown and usable.
  void Await(const char* control) {
    const auto is_there = [&] {
      client_->Get<Clock>().SetScale(Clock::max_scale);  // the battle has a speed of its own
      return client_->IsShown(control) && client_->IsUsable(control) && !client_->IsShown("loadingScreen");
    };
    client_->StepUntil(is_there);
    client_->Get<Clock>().SetScale(1);
    client_->StepFor(1s);
  }

  void Open(const char* control, const char* dialog) {
    client_->Click(control);
    AwaitDialog(dialog);
  }
  void AwaitDialog(const char* dialog) {
    client_->StepUntil([&] { return client_->IsShown(dialog); }, 3s);
    client_->StepFor(300ms);
  }
  // Clicks by place: the canvas above the first effect turns its position in the world into a
  // point of the screen. The layout must hold at least one effect.
  void OpenFirstStatusEffect() {
    const SceneObject& effect = *client_->Find("statusEffectSummaryLayout").Children().front();
    client_->ClickAt(effect.FindAbove<Canvas>()->WorldToScreen(effect.WorldPosition()).value());
    AwaitDialog("StatusEffectScreen");
  }
  // Compares the newest card data with the server's own for that language, because the texts
  // arrive some time after the language is chosen. The two steps let the screen follow.
  void AwaitRulesIn(const char* language) {
    const Recording<Shared<const CardData>> cards(client_->Get<GameStateRepository>().CardData());
    client_->StepUntil([&] { return cards.values.back()->localisation == World::CardsIn(language).localisation; });
    client_->Step(2);
  }
  void CloseBack(const char* dialog) {
    client_->Back();
    client_->StepUntil([&] { return !client_->IsShown(dialog); }, 3s);
    client_->StepFor(300ms);
  }
};

TEST_F(CardViewerWalkTest, ACardOfTheBattleTellsWhatBecameOfItAndExplainsItself) {
  BeginBattle("Status effects 1");
  // Read before the viewer covers the battle, to be compared with what the viewer says.
  const std::string wounds = client_->TextOf("playerTeam/slot1/cardHpText");
  Open("playerTeam/slot1/cardMiniMesh", "BattleCardViewer");
  client_->StepFor(1s);  // until the card is there
  EXPECT_EQ(client_->TextOf("wounds/value"), wounds);
  EXPECT_EQ(client_->TextOf("levelText"), "Level 9");

  Open("BattleCardViewer/traitButton", "TraitDetails");
  CloseBack("TraitDetails");
  // German comes first, so that the walk goes on in English. The dialog is opened anew for each
  // language.
  for (const auto& [language, code] : {std::pair{"German", "de"}, {"English", "en"}}) {
    client_->SetLanguage(language);
    AwaitRulesIn(code);
    OpenFirstStatusEffect();
    const auto is_shown = [&](const auto& effect) { return Shows(effect.GetValue().description); };
    // Any effect's description will do, as it is not fixed here which effect comes first.
    EXPECT_TRUE(std::ranges::any_of(World::CardsIn(code).status_effects, is_shown)) << language;
    CloseBack("StatusEffectScreen");
  }
  client_->Click("flipButton");
  client_->StepFor(1s);
  EXPECT_TRUE(client_->IsShown("loreText"));
  EXPECT_FALSE(client_->IsShown("wounds/value"));

  // Width to height is 0.45, 0.75 and about 1.78, from a narrow phone to a wide window, each in
  // both languages: six layouts.
  for (const Vec2 window : {Vec2{270, 600}, Vec2{450, 600}, Vec2{640, 360}}) {
    for (const char* const language : {"German", "English"}) {
      client_->SetWindowSize(window);
      client_->SetLanguage(language);
      client_->Step(3);
      EXPECT_THAT(client_->CrampedTexts(), IsEmpty()) << window.x << ' ' << language;
    }
  }
  CloseBack("BattleCardViewer");
  // The battle beneath must take clicks again.
  EXPECT_TRUE(client_->IsUsable("meleeAttackButton"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
