/*
 * Tests the card tile, the lists made of such tiles and the menu that opens on a tap. Models go in
 * through Show on a tile or SetModels on a list, together with a role that decides what is
 * displayed and what a tap does. The client is then stepped, so that tiles and layout catch up,
 * and the tests read visible panels and texts. What a tap leads to comes back as the deeds noted
 * by the fixture. Many tests reuse one tile for several cards, so anything left over from the
 * previous card would show up as a failure.
 */
#include "engine/controls/scroll_view.h"
#include "engine/input/input.h"
#include "ui/dialogs/i_back_button_service.h"

#include "collection_item_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum CollectionItemRole;

// --- A tile

class CollectionItemViewTest : public CollectionItemTest {
 protected:
  // What only some cards show, and whether the card can be tapped.
  std::string Describe(const Shared<CharacterModel>& card, CollectionItemRole role) {
    // The parts are listed in a fixed order, with a space after each, and the last word tells
    // whether a tap is possible. A plain owned card in the collection gives "levelBackground
    // upgradeProgressPanel tap".
    The<CollectionItemViewModel>("tile").Show(card, role);
    Client().Step();
    std::string shown;
    for (const char* const part : {"levelBackground", "upgradeProgressPanel", "upgradeablePanel", "newPanel",
                                   "pointsPanel", "overridenLock", "defeatedOverlay", "lockedOverlay"}) {
      if (Client().IsShown(Format("tile/{0}", part))) shown += std::string(part) + " ";
    }
    return shown + (Client().IsUsable("tile") ? "tap" : "-");
  }
};

TEST_F(CollectionItemViewTest, TellsTheStatesOfACardApart) {
  Show(R"(<include file="cards/tile" name="tile"/>)");
  using Change = void (*)(CharacterModel & card);
  // The same card differs by role. One without copies can still be tapped in the collection but
  // not be chosen for a deck; a defeated one cannot be chosen either, but can be tapped in the
  // deck. When choosing a card for wildcards, one that already has its 10 copies is locked.
  const struct {
    CollectionItemRole role;
    Change change;
    const char* shown;
  } cases[] = {
      {Collection, [](CharacterModel&) {}, "levelBackground upgradeProgressPanel tap"},
      {Collection, [](CharacterModel& card) { card.seen = false; },
       "levelBackground upgradeProgressPanel newPanel tap"},
      {Collection, [](CharacterModel& card) { card.quantity = 10; },
       "levelBackground upgradeProgressPanel upgradeablePanel tap"},
      {Collection, [](CharacterModel& card) { card.quantity = 0; }, "lockedOverlay tap"},
      {DeckOption, [](CharacterModel& card) { card.quantity = 0; }, "pointsPanel lockedOverlay -"},
      {DeckOption, [](CharacterModel& card) { card.seen = false; },
       "levelBackground upgradeProgressPanel pointsPanel tap"},
      {DeckOption, [](CharacterModel& card) { card.is_defeated = true; },
       "levelBackground upgradeProgressPanel pointsPanel defeatedOverlay -"},
      {DeckMember, [](CharacterModel& card) { card.is_defeated = true; },
       "levelBackground upgradeProgressPanel pointsPanel defeatedOverlay tap"},
      {DeckMember, [](CharacterModel& card) { card.quantity = 0, card.is_deck_override = true; },
       "levelBackground upgradeProgressPanel pointsPanel overridenLock tap"},
      {DeckMember, [](CharacterModel& card) { card.hide_upgrade_progress = true, card.points = -1; },
       "levelBackground tap"},
      {WildcardChooseCard, [](CharacterModel&) {}, "levelBackground upgradeProgressPanel pointsPanel tap"},
      {WildcardChooseCard, [](CharacterModel& card) { card.quantity = 10; }, "pointsPanel lockedOverlay -"},
  };
  for (const auto& [role, change, shown] : cases) {
    const Shared<CharacterModel> card = Model(Owned("wolf"));
    // The model is changed and not the character, so each case starts from a fresh card with 3 of
    // 10 copies.
    change(*card);
    EXPECT_EQ(Describe(card, role), shown) << "case " << &shown - &cases[0].shown;
  }
}

TEST_F(CollectionItemViewTest, MarksTheCardsThatAnEventFavours) {
  Show(R"(<include file="cards/tile" name="tile"/>)");
  Character wolf = Owned("wolf");
  wolf.keywords = {"beast", "grey"};
  const auto is_marked = [&](const Shared<CharacterModel>& card, const std::vector<std::string>& boosted_keywords) {
    The<CollectionItemViewModel>("tile").Show(card, DeckMember, boosted_keywords);
    Client().Step();
    return Client().IsShown("boostedSign");
  };
  // One shared keyword is enough. The tile is marked after this, so the next two checks also show
  // that the mark goes away again, even when there is no card at all.
  EXPECT_TRUE(is_marked(Model(wolf), {"human", "grey"}));
  EXPECT_FALSE(is_marked(Model(wolf), {"human"}));
  EXPECT_FALSE(is_marked(nullptr, {"grey"}));
}

TEST_F(CollectionItemViewTest, CountsCopiesAndLevels) {
  Show(R"(<include file="cards/tile" name="tile"/>)");
  const auto read = [&](const Shared<CharacterModel>& card) {
    Describe(card, DeckMember);
    return Client().TextOf("nameText") + " " + Client().TextOf("badgeText") + " " + Client().TextOf("progressText");
  };
  Character card = Owned("wolf");
  EXPECT_EQ(read(Model(card)), "wolf 1 3/10");
  // The badge shows the number of upgrades plus one, so 1 becomes level 2. The card has a single
  // upgrade, which leaves none to count copies for.
  card.num_upgrades = 1;
  EXPECT_EQ(read(Model(card)), "wolf 2 MAX");
  // A card without a name is one the game knows nothing about, so the copies it needs are unknown
  // as well.
  card.name = "";
  EXPECT_EQ(read(Model(card)), "Unknown card 2 ?/?");
  EXPECT_TRUE(Client().IsUsable("tile")) << "It can still be taken out of the deck.";
  EXPECT_THAT(Describe(Model(card), Collection), testing::EndsWith("-"));
}

TEST_F(CollectionItemViewTest, SaysAtWhichRankACardCanBeFound) {
  Show(R"(<include file="cards/tileSimplified" name="tile"/>)");
  const Shared<CharacterModel> card = Model(Owned("wolf"));
  card->quantity = 0;
  // Ranks are counted from 0 here but from 1 on the screen, so tier 4 is shown as 5.
  card->unlock_tier = 4;
  const auto reach_rank = [&](int rank) {
    const auto profile = std::make_shared<PlayerProfile>();
    profile->rank = rank;
    State().repository.SetPlayerProfile(profile);
  };
  reach_rank(3);
  Describe(card, Collection);
  EXPECT_EQ(Client().TextOf("unlockRankLabel"), "5");
  // The tile is not shown again, so it has to notice the new rank by itself. The rank goes because
  // it is reached, but the lock stays, as the player still has no copy.
  reach_rank(4);
  EXPECT_FALSE(Client().IsShown("unlockRankPanel"));
  EXPECT_TRUE(Client().IsShown("lockedOverlay"));
}

TEST_F(CollectionItemViewTest, ATapLeadsToWhatTheListIsAbout) {
  Show(R"(<include file="cards/tile" name="tile"/>)");
  const std::pair<CollectionItemRole, const char*> cases[] = {{Collection, "upgrade wolf;"},
                                                              {DeckPreview, "upgrade wolf;"},
                                                              {Preview, "view wolf;"},
                                                              {WildcardChooseCard, "spend EPIC wolf;"}};
  for (const auto& [role, deed] : cases) {
    // The last argument names the wildcard to spend, and it turns up in the deed of the wildcard
    // role alone.
    The<CollectionItemViewModel>("tile").Show(Model(Owned("wolf")), role, {}, "EPIC");
    Client().Click("tile");
    EXPECT_EQ(TakeDeeds(), deed);
  }
}

TEST_F(CollectionItemViewTest, HighlightsWhatTheTutorialWantsThePlayerToFind) {
  Show(R"(<include file="cards/tile" name="tile"/>)");
  const auto highlighted = [&](CollectionItemRole role, int copies) {
    const Shared<CharacterModel> card = Model(Owned("wolf"));
    card->quantity = copies;
    Describe(card, role);
    return Client().IsShown("highlight");
  };
  EXPECT_FALSE(highlighted(DeckOption, 3));
  // This setting is for cards that can be put into a deck. It leaves a card in the deck alone, and
  // also one in the collection that is ready for its upgrade, which has a setting of its own.
  State().layers.SetOverrides({R"({"frontend":{"highlightDeckOptions":true}})"});
  EXPECT_TRUE(highlighted(DeckOption, 3));
  EXPECT_FALSE(highlighted(DeckMember, 3));
  EXPECT_FALSE(highlighted(Collection, 10));
  State().layers.SetOverrides({R"({"frontend":{"highlightCollectionUpgradeable":true}})"});
  EXPECT_TRUE(highlighted(Collection, 10));
  EXPECT_FALSE(highlighted(Collection, 3)) << "The same tile may show another card.";
}

// --- Lists

class CollectionItemListTest : public CollectionItemTest {
 protected:
  static constexpr const char* grid =
      "<cardGrid name='list' anchor='fill'><CollectionItemListViewModel itemType='Simplified'/></cardGrid>";

  // The names of the cards in a list that exist, in their order.
  std::vector<std::string> Cards(std::string_view list) {
    // Tiles are reused while scrolling, so their order in the tree says nothing about the order on
    // the screen. Sorting by negative height and then by x reads them from top to bottom and from
    // left to right. Tiles without a card are left out.
    std::vector<std::pair<std::pair<float, float>, std::string>> cards;
    for (const CollectionItemViewModel* const tile : Object(list).FindAllBelow<CollectionItemViewModel>()) {
      const Vec3 place = tile->Object().WorldPosition();
      if (tile->Card()) cards.push_back({{-place.y, place.x}, tile->Card()->id});
    }
    std::ranges::sort(cards);
    std::vector<std::string> names;
    for (auto& [place, name] : cards) names.push_back(std::move(name));
    return names;
  }
};

TEST_F(CollectionItemListTest, SlotsFollowTheCards) {
  const auto cards = std::make_shared<CardData>();
  cards->ranks = {{.id = 0, .slots = 7}, {.id = 1, .slots = 7}, {.id = 2, .slots = 8}, {.id = 3, .slots = 9}};
  // Brings up the client before State is first called, since the game state needs its main loop.
  Client();
  State().repository.SetCardData(cards);
  Show(R"(<include file="cards/tiles" name="list" width="1000"/><tooltip/>)");
  // The table of ranks grows from 7 slots to 8 at id 2 and to 9 at id 3. That gives two of the
  // three locked slots a rank to show, and the third has none. The first of them reads "3", as
  // ranks start from 1 on the screen.
  CollectionItems items = {.models = Models(3), .role = DeckMember, .empty_slots = 2, .locked_slots = 3};
  const auto count = [&](const char* panel) {
    return std::ranges::count_if(Object("list").Children(),
                                 [&](const SceneObject* tile) { return tile->Find(panel)->IsActiveInHierarchy(); });
  };
  List().SetModels(items);
  Client().Step();
  EXPECT_EQ(count("cardPanel"), 3);
  EXPECT_EQ(count("emptySlotPanel"), 2);
  EXPECT_EQ(count("lockedSlotPanel"), 3);
  EXPECT_EQ(count("slotUnlockRankLabelPanel"), 2) << "Nobody knows when the last one opens.";

  // The pointer is held down and not clicked, because the explanation is looked for during the
  // press.
  Get<Input>().PressPointer(Client().PlaceOf("3"));
  Client().Step(2);
  EXPECT_TRUE(Client().IsShown("Unlocks at rank 3"));
  Get<Input>().ReleasePointer(Client().PlaceOf("3"));
  items.hide_slot_unlock_ranks = true;
  List().SetModels(items);
  Client().Step();
  EXPECT_EQ(count("slotUnlockRankLabelPanel"), 0);
}

TEST_F(CollectionItemListTest, OnlyTilesInSightExistAndKeepTheirPictures) {
  Show(grid);
  const CharacterModels cards = Models(4000);
  List().SetModels({.models = cards});
  Client().Step();
  // The list makes tiles for the part in sight and not for all 4000 cards.
  EXPECT_LT(Cards("list").size(), 50);
  EXPECT_EQ(Cards("list").front(), "card 0");
  List().ScrollTo(2000);
  Client().Step(2);
  const std::vector<std::string> seen = Cards("list");
  EXPECT_LT(seen.size(), 50);
  EXPECT_THAT(seen, testing::Contains("card 2000"));

  // Remembers which tile shows which card. The models set next are new objects with the same ids,
  // so the list has to match cards by id. If a card moved to another tile, its picture would have
  // to be set again.
  std::map<std::string, const CollectionItemViewModel*> tiles;
  for (const auto* const tile : Object("list").FindAllBelow<CollectionItemViewModel>()) tiles[tile->Card()->id] = tile;
  List().SetModels({.models = Models(4000)});
  Client().Step();
  EXPECT_EQ(Cards("list"), seen) << "A new profile leaves the player where he is.";
  for (const auto* const tile : Object("list").FindAllBelow<CollectionItemViewModel>()) {
    EXPECT_EQ(tiles[tile->Card()->id], tile);
  }
}

TEST_F(CollectionItemListTest, SeveralListsScrollTogether) {
  Show(R"(<scrollView name="view" anchor="fill" content="rows"><column name="rows" anchor="top wide">
            <include file="cards/tiles" name="warlords"/><include file="cards/tiles" name="bodyguards"/>
          </column></scrollView>)");
  List("warlords").SetModels({.models = Models(100)});
  List("bodyguards").SetModels({.models = Models(1000)});
  Client().Step(3);
  EXPECT_EQ(Cards("warlords").front(), "card 0");
  EXPECT_THAT(Cards("bodyguards"), IsEmpty());
  // A vertical position of 0 is the bottom of the view. Both lists share the one view, so the
  // first gives up its tiles when it is out of sight and the second makes some for its last cards.
  The<ScrollView>("view").SetNormalisedPosition(Axis::Vertical, 0);
  Client().Step(3);
  EXPECT_THAT(Cards("warlords"), IsEmpty());
  EXPECT_EQ(Cards("bodyguards").back(), "card 999");
}

TEST_F(CollectionItemListTest, SaysWhenItStandsAndWhereThePlayerCanUpgrade) {
  Show(grid);
  EXPECT_FALSE(List().FirstUpgradeItemPlace());
  CharacterModels cards = Models(30);
  // With 10 of 10 copies this is the first card that can be upgraded. It stands near the start, so
  // it has a tile without any scrolling.
  cards[9]->quantity = 10;
  List().SetModels({.models = cards});
  // The layout is still to come after SetModels, and the signal completes with the next step.
  const Recording done(List().LayoutDone());
  EXPECT_FALSE(done.is_completed);
  Client().Step();
  EXPECT_TRUE(done.is_completed);
  const auto place = List().FirstUpgradeItemPlace();
  ASSERT_TRUE(place);
  const SceneObject& content = Object("list/content");
  for (const auto* const tile : content.FindAllBelow<CollectionItemViewModel>()) {
    if (tile->Card() != cards[9]) continue;
    // Corner 1 is the upper left one. The inset is measured from the upper left of the content,
    // and y grows upwards, so its y is the top of the content minus the corner.
    const Vec2 corner = content.WorldToLocal(tile->Object().WorldCorners()[1]).Flat();
    EXPECT_NEAR(corner.x - content.GetRect().min.x, place->inset.x, 0.5);
    EXPECT_NEAR(content.GetRect().Max().y - corner.y, place->inset.y, 0.5);
  }
  Object("list").SetActive(false);
  List().SetModels({});
  // The client is not stepped in between: a hidden list has no layout to wait for and completes at
  // once.
  EXPECT_TRUE(Recording(List().LayoutDone()).is_completed) << "Nobody waits for a list that is hidden.";
}

// --- The menu

class CollectionItemContextMenuTest : public CollectionItemTest {
 protected:
  void Open(const Shared<CharacterModel>& card, CollectionItemRole role) {
    The<CollectionItemViewModel>("tile").Show(card, role);
    Client().Click("tile");
    Client().StepFor(200ms);
  }
  // An empty string means that no button is seen, which is how the tests below recognise a closed
  // menu.
  std::string Choices() {
    std::string choices;
    for (const char* const button : {"select", "upgrade", "info", "remove"}) {
      if (Client().IsShown(Format("cardMenu/{0}Button", button))) choices += std::string(button) + " ";
    }
    return choices;
  }
};

TEST_F(CollectionItemContextMenuTest, OffersWhatCanBeDoneWithTheCard) {
  Show(R"(<include file="cards/tile" name="tile"/>)");
  Character wolf = Owned("wolf"), king = Owned("king"), rich = Owned("rich"), best = Owned("best");
  king.warlord = true;
  rich.quantity = 10;
  best.num_upgrades = 1;
  // Model copies the card, so the changes to the characters above had to come first, while the two
  // changes below touch these models alone.
  const auto lent = Model(wolf), dead = Model(rich), nameless = Model(Owned(""));
  lent->is_deck_override = true;
  dead->is_defeated = true;
  // A card ready for its upgrade offers that in place of the info, and both lead to the upgrade
  // screen. Removing a warlord sets an empty one, hence "warlord ;". A lent card cannot be
  // removed, and a defeated or nameless one offers nothing but its removal.
  const struct {
    Shared<CharacterModel> card;
    CollectionItemRole role;
    const char *choices, *press, *deed;
  } cases[] = {{Model(wolf), DeckOption, "select info ", "selectButton", "add wolf;"},
               {Model(king), DeckOption, "select info ", "selectButton", "warlord king;"},
               {Model(rich), DeckOption, "select upgrade ", "upgradeButton", "upgrade rich;"},
               {Model(best), DeckOption, "select info ", "infoButton", "upgrade best;"},
               {Model(wolf), DeckMember, "info remove ", "removeButton", "delete wolf;"},
               {Model(king), DeckMember, "info remove ", "removeButton", "warlord ;"},
               {lent, DeckMember, "info ", "infoButton", "upgrade wolf;"},
               {dead, DeckMember, "remove ", "removeButton", "delete rich;"},
               {nameless, DeckMember, "remove ", "removeButton", "delete ;"}};
  for (const auto& [card, role, choices, press, deed] : cases) {
    Open(card, role);
    EXPECT_EQ(Choices(), choices);
    Client().Click(press);
    EXPECT_EQ(TakeDeeds(), deed);
    // Each choice also closes the menu.
    EXPECT_EQ(Choices(), "");
  }
  State().layers.SetOverrides({R"({"frontend":{"disableDeckItemRemoval":true}})"});
  Open(Model(wolf), DeckMember);
  EXPECT_EQ(Choices(), "info ");
  Open(dead, DeckMember);
  EXPECT_EQ(Choices(), "") << "An empty one would only be in the way.";
}

TEST_F(CollectionItemContextMenuTest, AFullDeckTakesNothingButAnotherWarlord) {
  Show(R"(<include file="cards/tile" name="tile"/>)");
  services_.has_room = false;
  Character king = Owned("king");
  king.warlord = true;
  Open(Model(Owned("wolf")), DeckOption);
  EXPECT_FALSE(Client().IsUsable("selectButton"));
  Open(Model(king), DeckOption);
  // A new warlord takes the place of the old one and needs no room of its own.
  EXPECT_TRUE(Client().IsUsable("selectButton"));
}

TEST_F(CollectionItemContextMenuTest, GoesWhenThePlayerTurnsToSomethingElse) {
  Show(R"(<cardGrid name="list" anchor="fill"><CollectionItemListViewModel/></cardGrid>)");
  List().SetModels({.models = Models(100), .role = DeckOption});
  Client().Step();
  // Five ways to leave the menu: going back, scrolling, tapping the same card, tapping elsewhere
  // and losing the cards. The one that empties the list has to stay last, since each round starts
  // with a click on card 5.
  const std::function<void()> deeds[] = {[&] { Get<IBackButtonService>().HandleBackPressed(); },
                                         [&] { Client().TurnWheel("list", -1); },
                                         [&] { Client().Click("card 5"); },  // again
                                         [&] {
                                           Client().ClickAt({2, 2});
                                         },
                                         [&] { List().SetModels({}); }};
  for (const auto& deed : deeds) {
    Client().Click("card 5");
    EXPECT_EQ(Choices(), "select info ");
    deed();
    Client().Step(2);
    EXPECT_EQ(Choices(), "");
  }
}

TEST_F(CollectionItemContextMenuTest, MovesToTheNextCardAndOutlivesItsScreen) {
  // The second round shows that the menu still works after the screen on which it was open has
  // been destroyed.
  for (int screen = 0; screen < 2; ++screen) {
    Show(R"(<cardGrid name="list" anchor="fill"><CollectionItemListViewModel/></cardGrid>)");
    List().SetModels({.models = Models(8), .role = DeckOption});
    Client().Step();
    for (const char* const card : {"card 0", "card 7"}) {
      Client().Click(card);
      Client().StepFor(200ms);
    }
    // The menu was opened on card 0 and then on card 7 without being closed in between, and the
    // choice must go to the later card.
    Client().Click("selectButton");
    EXPECT_EQ(TakeDeeds(), "add card 7;");
    Object("canvas").Destroy();
    Client().Step();
  }
}

TEST_F(CollectionItemContextMenuTest, StaysWithinTheWindow) {
  for (const char* const corner : {"top left", "top right", "bottom left", "bottom right"}) {
    Show(Format(R"(<include file="cards/tile" name="tile" anchor="{0}"/>)", corner));
    Open(Model(Owned("wolf")), DeckOption);
    const SceneObject& canvas = Object("canvas");
    const Rect room = canvas.GetRect();
    // A tile in a corner leaves no room on two of its sides, so the menu has to give way. All its
    // corners are turned into the canvas's own coordinates before they are compared with its area.
    for (const Vec3 place : Object("cardMenu").WorldCorners()) {
      const Vec2 seen = canvas.WorldToLocal(place).Flat();
      EXPECT_TRUE(room.Contains(seen)) << corner;
    }
    Object("canvas").Destroy();
    Client().Step();
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
