/*
 * Drives the main menu by drags, clicks, the wheel, links and new remote configurations, and
 * checks which page comes to rest in sight and which tab is marked. The fixture launches into the
 * menu before each test. Most checks go through Shown, which waits for movement to end and then
 * gives page and tab as one text, so a disagreement between the two is noticed. Configure stands
 * in for the backend by answering a single request with a body of the test's own. Unless changed,
 * the screens are, by number, shop 0, cards 1, battle 2, events 3 and clan 4.
 */
#include <gmock/gmock.h>

#include "engine/ui/canvas.h"
#include "frontend/menu/frontend_controller.h"
#include "frontend/navigation/i_tab_provider.h"
#include "frontend/navigation/main_screen_definition.h"
#include "frontend/navigation/waitable_screen.h"
#include "game/state/i_remote_config_service.h"
#include "ui/dialogs/i_dialog_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class MenuTest : public GameTest {
 protected:
  MenuTest() { LaunchIntoMenu(); }

  // What is on the screen once all has come to rest, and the tab that is marked.
  std::string Shown() {
    client_->StepFor(2s);
    std::string shown;
    // A page is in sight if its left edge lies within one unit of that of the container. A menu
    // stuck between two pages yields no page name, and two marked tabs yield two texts, so both
    // show up in the comparison.
    const float left = client_->Find("pages").WorldCorners()[0].x;
    for (const SceneObject* const page : client_->Find("pages/screens").Children()) {
      const bool is_in_sight = std::abs(page->WorldCorners()[0].x - left) < 1;
      if (page->IsActiveInHierarchy() && is_in_sight) shown += page->Name() + " ";
    }
    for (const SceneObject* const tab : client_->Find("tabRow").Children()) {
      if (client_->IsShown(Format("tabs/{0}/glow", tab->Name())))
        shown += client_->TextOf(Format("tabs/{0}/tabText", tab->Name()));
    }
    return shown;
  }

  // Subscribing gives the current value at once, which is the only one needed; at() throws if
  // there is none.
  int ActiveTab() const { return Recording(client_->Get<ITabProvider>().ActiveTab()).values.at(0); }

  // As the backend does it while the game runs.
  void Configure(std::string_view frontend, int rank = 0) {
    // With "{}" and rank 4 the body becomes {"frontend":{},"rank":4}, the doubled braces standing
    // for single ones. The fault answers one request, which the update below makes, and the
    // function returns after that has completed.
    const Subscription fault = SwitchOn({.kind = Fault::Nonsense,
                                         .path = "/remote-config",
                                         .times = 1,
                                         .body = Format(R"({{"frontend":{0},"rank":{1}}})", frontend, rank)});
    const Recording done(client_->Get<IRemoteConfigService>().UpdateRemoteConfig());
    client_->StepUntil([&] { return done.is_completed; });
  }
};

TEST_F(MenuTest, FollowsTheFingerAndRestsOnAPage) {
  client_->Drag("packSlots", {-150, 0});
  EXPECT_EQ(Shown(), "LiveEventScreen Events");
  client_->Drag("pages", {-30, 0});
  EXPECT_EQ(Shown(), "MainGuildControl Clan") << "A quick, short one leads on.";
  client_->Drag("pages", {-150, 0});
  EXPECT_EQ(Shown(), "MainGuildControl Clan") << "There is no further page.";
  // Dragging turns the page without changing the tab that was asked for, so this is still the 2 of
  // the battle page. The click below does change it, to 0.
  EXPECT_EQ(ActiveTab(), 2) << "Nobody has asked for another one.";
  client_->Get<Input>().TurnWheel({-3, 0});
  EXPECT_EQ(Shown(), "MainGuildControl Clan") << "A wheel does not leave the menu between two pages.";
  client_->Click("tabs/MainShopControl");
  EXPECT_EQ(Shown(), "MainShopControl Shop");
  EXPECT_EQ(ActiveTab(), 0);
}

TEST_F(MenuTest, NoFingerLeadsToAPageWhoseTabIsLocked) {
  // Entries 0 and 3 lock the shop and the events. From the battle page a drag towards the events
  // leads nowhere, not even past them to the clan, and in the other direction the cards are the
  // last stop.
  Configure(R"({"screens":[{"notInteractable":true},{},{},{"notInteractable":true}]})");
  client_->Drag("packSlots", {-150, 0});
  EXPECT_EQ(Shown(), "MainBattleControl Battle");
  client_->Drag("pages", {-30, 0});
  EXPECT_EQ(Shown(), "MainBattleControl Battle");
  client_->Drag("packSlots", {150, 0});
  EXPECT_EQ(Shown(), "MainCardsCollectionControl Cards");
  client_->Drag("pages", {150, 0});
  EXPECT_EQ(Shown(), "MainCardsCollectionControl Cards");
}

TEST_F(MenuTest, StaysOnItsPageInAnyWindow) {
  client_->Drag("packSlots", {-150, 0});
  // Pages change their width with the window, so an offset kept from the old size would leave the
  // menu beside its page.
  for (const Vec2 size : {Vec2{768, 1024}, Vec2{1200, 675}, Vec2{270, 600}}) {
    client_->SetWindowSize(size);
    EXPECT_EQ(Shown(), "LiveEventScreen Events");
  }
}

TEST_F(MenuTest, DrawsNothingAnewForThePagesOutOfSight) {
  // Gives the number of frames drawn anew during one second. Calling it advances the game by that
  // second, also inside the wait below.
  const auto drawn = [&] {
    const int before = client_->GetEngine().DrawStatistics().frames;
    client_->StepFor(1s);
    return client_->GetEngine().DrawStatistics().frames - before;
  };
  EXPECT_EQ(Shown(), "MainBattleControl Battle");
  EXPECT_GT(drawn(), 0) << "Its crest breathes.";
  client_->Click("tabs/MainCardsCollectionControl");
  EXPECT_EQ(Shown(), "MainCardsCollectionControl Cards");
  client_->StepUntil([&] { return drawn() == 0; }, 1min);  // pictures of its own may still be on their way

  // Counts the frames in which the stage changed at all, which says more than the drawing does: a
  // change out of sight would count here too.
  int changes = 0;
  for (int frame = 0; frame < 50; ++frame) {
    const std::uint64_t revision = client_->Get<Stage>().Revision();
    client_->Step();
    changes += client_->Get<Stage>().Revision() != revision;
  }
  EXPECT_LT(changes, 10) << "All rests there but clocks, which tick once in a second.";
}

TEST_F(MenuTest, ADialogThatOpensDuringADragLeavesTheMenuOnAPage) {
  Input& input = client_->Get<Input>();
  const Vec2 start = client_->PlaceOf("slot3");
  input.PressPointer(start);
  // The pointer is still down when the loop ends, so the dialog opens in the middle of the drag.
  // The release comes while the dialog is open.
  for (float x = start.x; x > 20; x -= 20) {
    input.MovePointer({x, start.y});
    client_->Step();
  }
  client_->Get<IDialogService>().ShowDialog({.content_scene_name = "QuitConfirmation"});
  client_->StepFor(1s);
  input.ReleasePointer({20, start.y});
  client_->Back();
  EXPECT_EQ(Shown(), "LiveEventScreen Events");
}

TEST_F(MenuTest, HasTheScreensThatTheConfigurationNames) {
  client_->Click("tabs/LiveEventScreen");
  EXPECT_EQ(Shown(), "LiveEventScreen Events");
  // Each configuration replaces the one before. Without the shop the events move from number 3 to
  // 2, and the page must be kept by what it is and not by its number.
  Configure(R"({"screens":[{"enabled":false}]})");
  EXPECT_EQ(Shown(), "LiveEventScreen Events") << "The page in sight stays, though it is another one by number.";
  EXPECT_THAT(client_->Find("tabRow").Children(), testing::SizeIs(4));
  // The shop is back, while events and clan are gone. The page in sight was the events, so the
  // menu falls back to the first.
  Configure(R"({"screens":[{},{},{},{"enabled":false}], "disableClansScreen":true})");
  EXPECT_EQ(Shown(), "MainShopControl Shop") << "It has gone, so the first one comes.";
  Configure(R"({"screens":[{},{},{},{"enabled":false}], "defaultScreen":"MainBattleControl"})");
  EXPECT_EQ(Shown(), "MainBattleControl Battle");
  client_->Tolerate("The menu has no screen 'Arcade'");
  Configure(R"({"screens":[{"id":"Arcade"}]})");
  EXPECT_EQ(Shown(), "MainBattleControl Battle");
  Configure(
      R"({"screens":[{"enabled":false},{"enabled":false},{"enabled":false},{"enabled":false},{"enabled":false}]})");
  EXPECT_EQ(Shown(), "");
  // Nothing was in sight before, so the first page comes, and not the battle page as after a
  // launch.
  Configure("{}");
  EXPECT_EQ(Shown(), "MainShopControl Shop");
}

TEST_F(MenuTest, ANewRankForgetsTheLastBattleAndLeavesThePlayerWhereHeIs) {
  Configure(R"({"defaultScreen":"LiveEventScreen"})");
  EXPECT_EQ(Shown(), "LiveEventScreen Events");
  client_->Click("tabs/MainCardsCollectionControl");
  // The default screen changes here as well, but so does the rank, and the page stays. With the
  // rank unchanged at 4, the next two configurations do move the menu.
  Configure("{}", 4);
  EXPECT_EQ(Shown(), "MainCardsCollectionControl Cards");
  Configure(R"({"defaultScreen":"MainShopControl"})", 4);
  EXPECT_EQ(Shown(), "MainShopControl Shop");
  Configure("{}", 4);
  EXPECT_EQ(Shown(), "MainBattleControl Battle") << "What the tutorial had to show there is done.";
}

TEST_F(MenuTest, DoesNotSeemToRestBetweenTwoMovements) {
  const Recording is_at_rest(client_->Get<IFrontendController>().IsAtRest());
  client_->Click("tabs/MainShopControl");
  client_->Step(3);
  client_->Click("tabs/LiveEventScreen");
  client_->Step(3);
  client_->Drag("pages", {-100, 0});
  // The recording begins with the current state, true. Three movements overlap, and a pause
  // between them would add a true and another false.
  EXPECT_THAT(is_at_rest.values, ElementsAre(true, false));
  client_->StepFor(2s);
  EXPECT_THAT(is_at_rest.values, ElementsAre(true, false, true));
}

TEST_F(MenuTest, TurnsToNothingByItselfBeneathTheLoadingScreen) {
  // The search for an opponent does not end by itself, so the loading screen stays until it is
  // cancelled.
  const Subscription endless = SwitchOn({.kind = Fault::Slow, .path = "/find-match", .delay = 1h});
  const Recording is_at_rest(client_->Get<IFrontendController>().IsAtRest());
  GoToBattle();
  client_->StepUntil([&] { return client_->IsShown("cancelButton"); });
  EXPECT_THAT(is_at_rest.values, ElementsAre(true, false));
  client_->Click("cancelButton");
  client_->StepFor(1s);
  EXPECT_THAT(is_at_rest.values, ElementsAre(true, false, true));
}

TEST_F(MenuTest, ALinkToTheTopOfAScreenShowsItsTop) {
  client_->Click("tabs/LiveEventScreen");
  ITabProvider& tabs = client_->Get<ITabProvider>();
  // Entry 3 is the events screen. The recording is a temporary, so the definition is copied out of
  // it and stays alive while its raw pointer is passed on.
  const auto events = Recording(tabs.TabDefinitions()).values.at(0).at(3).definition;
  for (const Vec2 size : {Vec2{270, 480}, Vec2{480, 270}}) {
    client_->SetWindowSize(size);
    client_->StepFor(2s);
    // The screen has not been scrolled, so a link to its top must leave the title where it is, in
    // a tall window and in a wide one.
    const float before = client_->PlaceOf("LiveEventScreen/missions/sectionTitle").y;
    tabs.ActivateTabAndSetContentScrollPosition(events.get(), nullptr, 0, 0, false);
    client_->StepFor(500ms);
    EXPECT_NEAR(client_->PlaceOf("LiveEventScreen/missions/sectionTitle").y, before, 1) << size.x;
  }
}

// On whatever tab and shelf of the shop that is.
TEST_F(MenuTest, ALinkToAnOfferShowsThatOffer) {
  ITabProvider& tabs = client_->Get<ITabProvider>();
  ScrollTargetDefinition offer;
  for (const auto& [id, name] : {std::pair("PACK_KESSAI", "Kessai Pack"), {"OFFER_REGALIA", "Moonlit Regalia"}}) {
    offer.thing = id;
    // The temporary recording, and with it the definition behind the raw pointer, lives until this
    // call returns.
    tabs.ActivateTabAndSetContentScrollPosition(Recording(tabs.TabDefinitions()).values.at(0).at(0).definition.get(),
                                                &offer, 0, std::nullopt, /*immediate=*/false);
    client_->StepFor(2s);
    client_->Click(name);
    EXPECT_EQ(client_->TextOf("dialogTitle"), name);
    client_->Back();
    client_->StepFor(1s);
  }
}

TEST_F(MenuTest, ItsTabsFitItsPagesAlsoWhileAScreenBuildsItself) {
  SceneObject& shop = client_->Find("screens/MainShopControl");
  SceneObject& rows = shop.AddChild("rows");
  // The shop now waits for an object that does not finish by itself, which holds the menu in the
  // state of a screen still being built.
  shop.AddComponent<WaitableScreen>().AddWaitBehaviour(rows.AddComponent<CanvasGroup>());
  Configure(R"({"screens":[{},{"enabled":false}], "defaultScreen":"LiveEventScreen"})");
  EXPECT_EQ(Shown(), "MainBattleControl Battle");
  // Destroying the object ends the wait. Only then may the new set of tabs and the new default
  // page take effect, both together.
  rows.Destroy();
  EXPECT_EQ(Shown(), "LiveEventScreen Events") << "There is nothing left to wait for.";
}

TEST_F(MenuTest, TheBackKeyAsksWhetherToQuit) {
  client_->Back();
  client_->StepFor(1s);
  EXPECT_TRUE(client_->IsShown("QuitConfirmation"));
  client_->Back();
  EXPECT_EQ(Shown(), "MainBattleControl Battle");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
