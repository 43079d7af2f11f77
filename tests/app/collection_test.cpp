/*
 * Drives the card collection through its filters, search box, sort dialog and scroll bar, and
 * checks what the player is left with. Taps and typing go through the client, while the results
 * are read partly from the screen and partly from the list view models behind it. The constructor
 * has already opened the collection's tab, so a test starts there with a fresh game. After an
 * action a short step lets the lists catch up before they are read.
 */
#include "api/records/player_profile.h"
#include "engine/controls/scroll_view.h"
#include "frontend/cards/collection/collection_item_list_view_model.h"
#include "frontend/navigation/i_tab_provider.h"
#include "game/state/game_state_repository.h"
#include "ui/mappings/scroll_targets.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::AllOf;
using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::Not;
using testing::SizeIs;

// A player among his cards.
class CollectionTest : public GameTest {
 protected:
  CollectionTest() {
    LaunchIntoMenu();
    client_->Click("tabs/MainCardsCollectionControl");
    client_->StepFor(1s);
  }

  // Reads the models behind the list, not the widgets drawn, so cards outside the visible part
  // count as well. The reference leads into the live view model; call it again after each change.
  const CharacterModels& Cards(const char* list) const {
    return client_->Find(list).GetComponent<CollectionItemListViewModel>()->Items().models;
  }
  // The names come in the order of this array, whatever the order of the taps, which is why tests
  // can compare with ElementsAre.
  std::vector<std::string> SelectedFilters() const {
    std::vector<std::string> selected;
    for (const char* const button : {"vharnButton", "grukkButton", "hivrelButton", "sylithButton",
                                     "destroyerAllegianceButton", "ascendantAllegianceButton"}) {
      if (client_->IsShown(Format("{0}/selectedMark", button))) selected.emplace_back(button);
    }
    return selected;
  }
  void Press(const char* button) {
    client_->Click(button);
    client_->StepFor(100ms);
  }
  float Scrolled() const { return client_->Find("cardWindow").GetComponent<ScrollView>()->ContentPosition().y; }
  void ScrollDown() {
    client_->Drag("cardWindow", {0, 100});
    client_->StepFor(4s);
  }

  // One more copy of a card.
  void ReceiveProfile() {
    auto& repository = client_->Get<GameStateRepository>();
    // Both the profile and the card are copied before the change. The card is held by a shared
    // pointer, so raising its quantity directly would also alter the profile that the game is
    // already using, and the new one would not differ from it. The profile needs at least one
    // card.
    const auto profile = std::make_shared<PlayerProfile>(*Profile());
    auto& card = profile->cards.begin()->GetValue();
    const auto changed = std::make_shared<Character>(*card);
    changed->quantity += 1;
    card = changed;
    repository.QueuePlayerProfile(profile);
    client_->StepFor(1s);
  }
};

TEST_F(CollectionTest, NarrowsTheCardsWithOneTap) {
  const std::string all = client_->TextOf("cardsOwnedLabel");
  Press("vharnButton");
  EXPECT_TRUE(Shows("Vharn: warlords"));
  // One tap on a faction also selects the allegiance it belongs to.
  EXPECT_THAT(SelectedFilters(), ElementsAre("vharnButton", "destroyerAllegianceButton"));
  const auto is_vharn = [](const Shared<CharacterModel>& card) { return card->faction == Faction::Vharn; };
  // Each holds for an empty list too, so the size is checked beside it.
  EXPECT_THAT(Cards("warlordsList"), AllOf(Not(SizeIs(0)), Each(testing::ResultOf(is_vharn, true))));
  EXPECT_THAT(Cards("bodyguardsList"), AllOf(Not(SizeIs(0)), Each(testing::ResultOf(is_vharn, true))));
  EXPECT_NE(client_->TextOf("cardsOwnedLabel"), all);

  // With one of its factions selected, the allegiance button adds the rest, so 1 faction becomes
  // 3. With all three selected, the same button clears everything.
  Press("destroyerAllegianceButton");
  EXPECT_THAT(SelectedFilters(),
              ElementsAre("vharnButton", "grukkButton", "hivrelButton", "destroyerAllegianceButton"));
  Press("destroyerAllegianceButton");
  EXPECT_THAT(SelectedFilters(), SizeIs(0));
  EXPECT_EQ(client_->TextOf("cardsOwnedLabel"), all);
}

TEST_F(CollectionTest, SearchesAsThePlayerTypesAndLeadsBackFromNothing) {
  client_->TypeInto("searchInput", "jarl");
  client_->StepFor(100ms);
  EXPECT_THAT(Cards("warlordsList"), SizeIs(1));
  EXPECT_TRUE(Shows("No bodyguard fits."));
  Press("clearSearchTextButton");
  EXPECT_GT(Cards("warlordsList").size(), 1u);

  client_->TypeInto("searchInput", "nobody of this name");
  client_->StepFor(100ms);
  EXPECT_TRUE(Shows("No card fits all of this."));
  Press("Show all cards");
  EXPECT_EQ(client_->TextOf("searchInput/label"), "");
  EXPECT_GT(Cards("bodyguardsList").size(), 1u);
}

TEST_F(CollectionTest, SortsAndFiltersByTheDialog) {
  Press("sortButton");
  client_->StepFor(1s);
  client_->Click("sortTypeDropdown");
  client_->Click("Name");
  client_->Click("rarityDropdown");
  client_->Click("Rare");
  Press("applyButton");
  client_->StepFor(1s);
  EXPECT_TRUE(client_->IsShown("filterOnMark"));
  const auto place = [](const Shared<CharacterModel>& card) {
    // False sorts before true: a card with quantity 2 gives {false, name} and comes before one
    // with 0, which gives {true, name}. The names decide only within each of the two groups.
    return std::pair(card->quantity <= 0, card->character->Name("en"));  // those that the player has come first
  };
  const auto is_rare = [](const Shared<CharacterModel>& card) { return card->rarity == Rarity::Rare; };
  EXPECT_THAT(Cards("bodyguardsList"), AllOf(Not(SizeIs(0)), Each(testing::ResultOf(is_rare, true))));
  EXPECT_TRUE(std::ranges::is_sorted(Cards("bodyguardsList"), {}, place));
  Press("allButton");
  EXPECT_FALSE(client_->IsShown("filterOnMark"));
}

TEST_F(CollectionTest, StaysInPlaceWhenAProfileArrivesAndGoesBackToTheTop) {
  ScrollDown();
  const float place = Scrolled();
  // At the top already, staying in place would prove nothing.
  EXPECT_GT(place, 0);
  ReceiveProfile();
  EXPECT_EQ(Scrolled(), place);
  Press("scrollToTopButton");
  EXPECT_EQ(Scrolled(), 0);
  EXPECT_FALSE(client_->IsShown("scrollToTopButton"));

  // Scrolled down again, so that the 0 below comes from the filter and not from the button pressed
  // before.
  ScrollDown();
  Press("grukkButton");
  EXPECT_EQ(Scrolled(), 0) << "Other cards begin at their top.";
}

// As a tutorial does it.
TEST_F(CollectionTest, CanBeScrolledToTheFirstCardThatCanBeUpgraded) {
  client_->TypeInto("searchInput", "a");
  client_->StepFor(100ms);
  const auto target = client_->Get<Assets>().Get<ScrollTargetDefinition>("tables/targets/upgradeableCard");
  // An upright and a wide window, as the target has to land inside the visible height of either:
  // between 0 and 480, then between 0 and 360.
  for (const Vec2 window : {Vec2{270, 480}, Vec2{640, 360}}) {
    client_->SetWindowSize(window);
    ScrollDown();
    client_->Get<ITabProvider>().ActivateTabAndSetContentScrollPosition(nullptr, target.get(), 1, {}, true);
    client_->StepFor(1s);
    const Vec2 place = client_->PlaceOf("scrollTarget");
    EXPECT_GT(place.y, 0);
    EXPECT_LT(place.y, window.y);
  }
}

TEST_F(CollectionTest, OpensTheWildcards) {
  Press("wildcardCollectionButton");
  client_->StepFor(1s);
  EXPECT_TRUE(Shows("Wildcards"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
