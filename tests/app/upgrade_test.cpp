/*
 * Buys card levels through the upgrade screen and compares the card, the coins and the number of
 * calls to the backend. OpenCard picks a card with enough copies, remembers its id and shows the
 * screen; Card, Coins and LevelText then read the current state anew at each call, so values from
 * before a purchase have to be kept in variables. Several tests break the network with a fault
 * that lasts as long as its subscription. What they have in common is that one wish of the player
 * costs one price and brings one level.
 */
#include "api/records/player_events.h"
#include "api/records/player_profile.h"
#include "engine/text/guid.h"
#include "engine/text/letter_case.h"
#include "foundation/requests/i_loading_counter.h"
#include "foundation/texts/i_localisation_service.h"
#include "foundation/types/constants.h"
#include "frontend/cards/collection/i_collection_service.h"
#include "frontend/contracts/i_card_viewer_service.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/i_dialog_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// The upgrade screen of a card that has the copies for its next levels.
class UpgradeTest : public GameTest {
 protected:
  void OpenCard(int levels = 1) {
    LaunchIntoMenu();
    const CharacterModels cards = Newest(client_->Get<ICollectionService>().Items());
    // At least so many levels, not exactly. Tests that press twice ask for 2, so that a second
    // purchase would be possible and is not prevented by a lack of copies.
    const auto card = std::ranges::find_if(cards, [&](const auto& it) { return it->NumAvailableUpgrades() >= levels; });
    ASSERT_NE(card, cards.end());
    card_id_ = (*card)->id;
    client_->Get<ICardViewerService>().ShowUpgradeScreen(*card, /*preview=*/false);
    client_->StepFor(1s);
  }

  // Takes the first value that a new subscription gets. The stream must deliver one at once, since
  // at(0) throws on an empty list.
  template <class T>
  static T Newest(const Observable<T>& stream) {
    return Recording(stream).values.at(0);
  }
  Shared<CharacterModel> Card() const {
    // Looked up by id each time, because an upgrade shows in a newer model and not necessarily in
    // the one held before.
    return Newest(client_->Get<ICollectionService>().GetCharacterModelObservable(card_id_));
  }
  int Coins() const { return Profile()->GetCurrency(CurrencyIds::coins); }
  // That the backend was asked for.
  std::ptrdiff_t Upgrades() const { return Called("/upgrade"); }
  // A card without upgrades is at level 1. With 3 upgrades this gives "Level 4", and "Level 5"
  // when one more is asked for.
  std::string LevelText(int more = 0) const { return Format("Level {0}", Card()->num_upgrades + 1 + more); }

  std::string card_id_;
};

// One copy short, or some more: wildcards take their place.
TEST_F(UpgradeTest, LeadsFromATileOverWildcardsToAnUpgradedCard) {
  LaunchIntoMenu();
  // Kept for as long as the search runs, because the wildcard found below is a pointer into this
  // profile.
  const Shared<const PlayerProfile> profile = Profile();
  const auto fits = [&](const Shared<CharacterModel>& card) {
    const Wildcard* const held = profile->wildcards.Find(UpperCased(NameOf(card->rarity)));
    // The wildcards have to cover the gap: a card that needs 10 copies and has 7 fits if at least
    // 3 wildcards of its rarity are held.
    return !card->IsWarlord() && card->IsWildcardUpgradeable() && held &&
           held->current_amount >= card->CardsNeededToUpgrade() - card->Owned();
  };
  const CharacterModels cards = Newest(client_->Get<ICollectionService>().Items());
  const auto card = std::ranges::find_if(cards, fits);
  ASSERT_NE(card, cards.end());
  card_id_ = (*card)->id;
  const int level = Card()->num_upgrades;

  client_->Click("tabs/MainCardsCollectionControl");
  client_->StepFor(1s);
  // Searching for the card's own name brings it to the front of the list, where the next click
  // expects it.
  client_->TypeInto("searchInput", client_->Get<ILocalisationService>().GetStringValue(card_id_));
  client_->StepFor(100ms);
  client_->Click("bodyguardsList/cardImage");
  client_->StepFor(1s);
  // Without the missing copies the upgrade is locked; only the wildcards lead on.
  EXPECT_FALSE(client_->IsUsable("upgradeButton"));
  client_->Click("wildcardButton");
  client_->Click("useButton");
  client_->StepFor(1s);
  client_->Click("spendButton");
  client_->StepFor(5s);
  client_->Back();
  // The back key closes the wildcard screen, and the upgrade screen below must have learnt of the
  // new copies.
  client_->StepUntil([&] { return client_->IsShown("UpgradeScreen") && client_->IsUsable("upgradeButton"); });
  client_->StepFor(1s);
  client_->Click("upgradeButton");
  client_->StepUntil([&] { return Card()->num_upgrades == level + 1; });
}

TEST_F(UpgradeTest, ADoubleTapBuysOneLevel) {
  OpenCard(/*levels=*/2);
  const Shared<CharacterModel> before = Card();
  const int coins = Coins(), price = before->CoinsNeededToUpgrade();
  EXPECT_EQ(client_->TextOf("previewLevelText"), LevelText(+1)) << "the path opens on what can be bought";
  // The place is remembered, not the name: the second tap hits whatever lies there by then, as a
  // finger would.
  const Vec2 button = client_->PlaceOf("upgradeButton");
  client_->ClickAt(button);
  client_->StepFor(200ms);
  // Makes sure that the second tap comes after the first level has arrived, when the button could
  // already offer the next one.
  ASSERT_GT(Card()->num_upgrades, before->num_upgrades);
  client_->ClickAt(button);
  client_->StepFor(3s);
  // Three seconds later there is still one level, one price and one call, so the second tap bought
  // nothing.
  EXPECT_EQ(Card()->num_upgrades, before->num_upgrades + 1);
  EXPECT_EQ(Coins(), coins - price);
  EXPECT_EQ(client_->TextOf("levelText"), LevelText());
  EXPECT_EQ(Upgrades(), 1);
  client_->Back();
  client_->StepFor(1s);
  EXPECT_FALSE(client_->IsShown("UpgradeScreen"));
}

// The menu cannot celebrate it as long as the card is open.
TEST_F(UpgradeTest, ANewRankKeepsNoUpgradeWaiting) {
  OpenCard(/*levels=*/2);
  const auto rank_up = std::make_shared<RankUpEvent>();
  rank_up->rank = 5;
  rank_up->id = NewGuid();  // the process remembers what it has shown, also for the next test
  client_->Get<GameStateRepository>().AddSyntheticEvent(rank_up);
  // Two upgrades in a row, with the celebration of the rank waiting all the while.
  for (const int press : {1, 2}) {
    const int level = Card()->num_upgrades;
    client_->StepUntil([&] { return client_->IsUsable("upgradeButton"); });
    client_->Click("upgradeButton");
    client_->Step(3);
    // A few steps after the click the request must be out. The count runs on over both rounds, so
    // it equals the number of the press.
    ASSERT_EQ(Upgrades(), press);
    client_->StepUntil([&] { return Card()->num_upgrades == level + 1; });
    client_->StepFor(1s);
  }
  EXPECT_FALSE(client_->IsShown("RankUp"));
  client_->Back();
  // Once the card is closed, the rank gets its turn.
  client_->StepUntil([&] { return client_->IsShown("RankUp"); });
}

TEST_F(UpgradeTest, ALostAnswerPaysForNoSecondLevel) {
  OpenCard();
  const int level = Card()->num_upgrades, coins = Coins(), price = Card()->CoinsNeededToUpgrade();
  // The request is cut off once, so the client cannot know from the answer whether the level was
  // bought.
  const Subscription lost = SwitchOn({.kind = Fault::CutOff, .path = "/upgrade", .times = 1});
  const Vec2 button = client_->PlaceOf("upgradeButton");
  client_->Click("upgradeButton");
  Reach("No connection");
  client_->StepFor(1s);
  // Taps at the button's place both under the message and right after it is closed, when a second
  // purchase would be most likely.
  client_->ClickAt(button);
  client_->Click("Continue");
  client_->ClickAt(button);
  client_->StepUntil([&] { return Card()->num_upgrades > level; });
  client_->StepFor(3s);
  EXPECT_EQ(Card()->num_upgrades, level + 1);
  EXPECT_EQ(Coins(), coins - price);
  EXPECT_EQ(client_->TextOf("levelText"), LevelText());
  EXPECT_EQ(Upgrades(), 1);
  client_->TakeErrors();
}

// Whatever else the menu has must not be locked until it is back.
TEST_F(UpgradeTest, ABackendThatIsGoneHoldsThePlayerForSomeSecondsOnly) {
  OpenCard();
  client_->Tolerate("network_error");
  const int level = Card()->num_upgrades, coins = Coins(), price = Card()->CoinsNeededToUpgrade();
  // Whether the game is loading at this moment, and so keeps the player from doing anything else.
  const auto is_held = [&] { return *PresentValue(client_->Get<ILoadingCounter>().IsLoading()); };
  const auto press = [&] {
    client_->Click("upgradeButton");
    DismissError("No connection");
  };
  {
    // The backend is gone until the end of this block, where the subscription ends and takes the
    // fault with it.
    const Subscription gone = SwitchOn({.kind = Fault::Refused, .path = "/v"});
    press();
    EXPECT_TRUE(is_held());
    // After eleven seconds the hold must be over, and the message must not have come a second
    // time.
    client_->StepFor(11s);
    EXPECT_FALSE(is_held() || Shows("No connection"));
    // Another press in the same state must not hold the player for as long as the first one did.
    press();
    client_->StepFor(1s);
    EXPECT_FALSE(is_held());
  }
  // The backend is back for half a minute, and still nothing may have been paid for the presses
  // that failed.
  client_->StepFor(31s);
  EXPECT_EQ(Coins(), coins);
  client_->Click("upgradeButton");
  client_->StepFor(3s);
  EXPECT_EQ(Card()->num_upgrades, level + 1);
  EXPECT_EQ(Coins(), coins - price);
}

TEST_F(UpgradeTest, WhoLacksTheCoinsIsLedToTheShop) {
  OpenCard();
  // The refusal names its own numbers, 20 coins of 200, so it does not matter how many the player
  // really has.
  const Json::Object price = {{"currencyType", CurrencyIds::coins}, {"balance", 20}, {"required", 200}};
  const Subscription refusal = SwitchOn(
      {.kind = Fault::Error, .path = "/upgrade", .times = 1, .code = "insufficient_currency", .params = price});
  client_->Click("upgradeButton");
  client_->StepUntil([&] { return client_->IsShown("NotEnoughCurrency"); });
  client_->StepFor(1s);
  client_->Click("shopButton");
  client_->StepFor(2s);
  // The shop belongs to the menu, so the card's dialogs have to be closed for it to be seen.
  EXPECT_THAT(client_->Get<IDialogService>().GetDialogStackSceneNames(), testing::IsEmpty());
  EXPECT_TRUE(client_->IsShown("MainShopControl"));
  client_->TakeErrors();
}

TEST_F(UpgradeTest, NothingIsLeftOfAFeastThatWasCutShort) {
  OpenCard();
  client_->Click("upgradeButton");
  // Waits until the rays have grown past half their size, so that the back key falls into the
  // middle of the animation.
  client_->StepUntil([&] { return client_->Find("UpgradeScreen/rays").GetPlacement().scale.x > 0.5f; });
  client_->Back();
  client_->StepFor(1s);
  client_->Get<ICardViewerService>().ShowUpgradeScreen(Card(), /*preview=*/false);
  client_->StepFor(1s);
  // The screen opened anew must start with the rays at nothing, not at the size they had when it
  // was left.
  EXPECT_EQ(client_->Find("UpgradeScreen/rays").GetPlacement().scale.x, 0);
}

// Whatever level the finger brings to the middle, the panel tells of it.
TEST_F(UpgradeTest, ThePathCanBeSwiped) {
  OpenCard();
  EXPECT_EQ(client_->TextOf("upgradeButton"), "Upgrade");
  // Moving the path to the left brings the level after the next one to the middle, which cannot be
  // bought yet.
  client_->Drag("path", {-150, 0});
  client_->StepFor(2s);
  EXPECT_EQ(client_->TextOf("upgradeButton"), "Still to come");
  EXPECT_FALSE(client_->IsUsable("upgradeButton"));
  EXPECT_FALSE(client_->IsShown("costObjects"));
  // A new profile makes the screen refresh, and that must not move the path back to the level that
  // can be bought.
  client_->Get<GameStateRepository>().RefreshPlayerProfile();
  client_->StepFor(2s);
  EXPECT_EQ(client_->TextOf("upgradeButton"), "Still to come") << "a profile leaves the player where he is";
}

}  // namespace
}  // namespace OrvikGames::Tamsic
