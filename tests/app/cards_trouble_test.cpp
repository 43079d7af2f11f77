/*
 * Puts the screens for cards and decks under strain: ids that no card has, a game that ends in the
 * middle of editing, profiles with absurd content, and random clicking. Changed profiles go in
 * through the GameStateRepository, screens are opened through their services, and the result is
 * read from the war deck or from the stack of dialogs. Two tests launch the game again after an
 * end or a pause, and compare the deck then with the one before. Profiles are changed as copies,
 * since others hold the same objects.
 */
#include <gmock/gmock.h>

#include "api/records/player_profile.h"
#include "engine/device/lifecycle.h"
#include "engine/random/random.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/types/constants.h"
#include "frontend/cards/collection/collection_item_view_model.h"
#include "frontend/cards/collection/i_collection_service.h"
#include "frontend/cards/decks/i_deck_edit_service.h"
#include "frontend/contracts/i_card_viewer_service.h"
#include "frontend/contracts/i_deck_service.h"
#include "frontend/contracts/i_wildcard_service.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/i_dialog_service.h"

#include "wild_fingers.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::Not;

// Whatever goes wrong among the player's cards, he can go on, and keeps what is his.
class CardsTroubleTest : public WildGameTest {
 protected:
  // Reads the first war deck, from what the deck service holds at this moment. Throws if there is
  // no deck.
  std::vector<std::string> Bodyguards() const {
    return (*PresentValue(client_->Get<IDeckService>().GetDeckObservable(DeckType::war)))->decks.at(0)->bodyguards;
  }
  void OpenEditor() {
    client_->Get<IDeckEditService>().ShowEditDeckScreen({});
    client_->StepUntil([&] { return client_->IsShown("EditDeck"); });
    client_->StepFor(1s);
  }
  void Press(std::string_view control) {
    client_->Click(control);
    client_->StepFor(500ms);
  }
};

TEST_F(CardsTroubleTest, ACardThatIsNoMoreCanBeTakenOutOfADeck) {
  LaunchIntoMenu();
  const std::vector<std::string> others = Bodyguards();
  // A copy is changed, so whoever holds the present profile does not see it alter. The id goes
  // into the first war deck, the one that Bodyguards reads.
  const auto profile = std::make_shared<PlayerProfile>(*Profile());
  profile->decks.Find(DeckType::war)->decks.at(0).bodyguards.push_back("CHAR_FORGOTTEN");
  client_->Get<GameStateRepository>().QueuePlayerProfile(profile);
  client_->StepFor(500ms);
  OpenEditor();
  // The tile is found by the id of its card and clicked by its place.
  for (const auto* tile : client_->Find("bodyguardsInDeck").FindAllBelow<CollectionItemViewModel>()) {
    if (tile->Card() && tile->Card()->id == "CHAR_FORGOTTEN") client_->ClickAt(PlaceOf(tile->Object()));
  }
  client_->StepFor(500ms);
  Press("removeButton");
  // The list was read before the id was added, so being equal means that the unknown card went and
  // nobody else did.
  EXPECT_EQ(Bodyguards(), others);
  Press("EditDeck/dismissButton");
}

// The system ends programs in the background as it likes.
TEST_F(CardsTroubleTest, ADeckThatIsBeingEditedOutlivesTheGame) {
  // Two ways to end: sent to the background without a word of farewell, and quit in an orderly
  // way, with at most five seconds to finish.
  const std::function<void()> ends[] = {
      [&] { client_->SetPaused(true); },
      [&] {
        client_->Get<Lifecycle>().Quit();
        client_->StepUntil([&] { return client_->Get<Lifecycle>().HasEnded(); }, 5s);
      },
  };
  for (const auto& end : ends) {
    LaunchIntoMenu();
    // Read in each round, since the first round has already taken somebody out. The second removes
    // whoever stands first by then.
    const std::string removed = Bodyguards().at(0);
    OpenEditor();
    client_->Get<IDeckService>().DeleteBodyguard(removed, "", -1);
    // Just three steps lie between the removal and the end, so the game has to see to the saving
    // when it ends and cannot count on time to spare.
    client_->Step(3);
    end();
    client_->StepFor(500ms);
    LaunchIntoMenu();
    EXPECT_THAT(Bodyguards(), Not(Contains(removed)));
  }
}

// Puts one number into the fields that the screens calculate with and show, and one name onto the
// cards. Ids stay as they are, so the cards are still found.
void FillWith(int number, const std::string& name, PlayerProfile& profile) {
  for (auto& [id, card] : profile.cards) {
    // The map holds shared cards, and the copied profile shares them with the usual one. Each is
    // replaced by a changed copy, or the next profile in the list would start from spoilt cards.
    auto changed = std::make_shared<Character>(*card);
    changed->name = name;
    for (int Character::*const value :
         {&Character::num_upgrades, &Character::num_spent, &Character::quantity, &Character::points, &Character::tier,
          &Character::melee, &Character::ranged, &Character::psychic, &Character::wounds, &Character::initiative}) {
      (*changed).*value = number;
    }
    for (CharacterUpgrade& upgrade : changed->upgrades) upgrade.card_cost = upgrade.coin_cost = number;
    card = changed;
  }
  for (auto& [id, balance] : profile.wildcards) balance = {number, number};
  for (auto& [id, balance] : profile.wallet) balance = number;
  for (auto& [id, decks] : profile.decks) decks.current_deck_tab = number;
}

TEST_F(CardsTroubleTest, NoProfileKeepsThePlayerOut) {
  LaunchIntoMenu();
  const Shared<const PlayerProfile> usual = Profile();
  // Taken while the usual profile is in place. Two of the screens are given this card even when
  // the profile that is queued has no cards at all.
  const Shared<CharacterModel> card = PresentValue(client_->Get<ICollectionService>().Items())->at(0);
  const std::function<void()> screens[] = {
      [&] { client_->Get<IDeckEditService>().ShowDeckSummary({}); },
      [&] { client_->Get<IDeckEditService>().ShowEditDeckScreen({}); },
      [&] { client_->Get<ICardViewerService>().ShowUpgradeScreen(card, /*preview=*/false); },
      [&] { client_->Get<IWildcardService>().ShowWildcardCollectionScreen(); },
      [&] { client_->Get<IWildcardService>().ShowWildcardSpendSequence("COMMON", card, false); },
  };
  // Empty, huge, negative and contradictory content. A hundred million fits well into an int, but
  // 22 of them added up would be 2,200,000,000, beyond the 2,147,483,647 of 32 bits.
  const std::pair<const char*, std::function<void(PlayerProfile&)>> profiles[] = {
      {"nothing",
       [](auto& profile) {
         profile.cards = {};
         profile.decks = {};
         profile.wildcards = {};
       }},
      {"too much", [](auto& profile) { FillWith(100'000'000, std::string(500, 'W'), profile); }},
      {"less than nothing", [](auto& profile) { FillWith(-100'000'000, "", profile); }},
      {"strange decks",
       [](auto& profile) {
         // Nine equal decks with a text of 300 letters and ids that belong to nobody, an empty one
         // among them.
         for (auto& [id, decks] : profile.decks) {
           decks = {99, std::vector<Deck>(9, {std::string(300, 'W'), "NOBODY", {"NOBODY", "", "NOBODY"}})};
         }
       }},
  };
  for (const auto& [content, change] : profiles) {
    SCOPED_TRACE(content);
    const auto profile = std::make_shared<PlayerProfile>(*usual);
    change(*profile);
    for (const auto& show : screens) {
      // Queued before each screen, which makes four profiles times five screens, so each pair is
      // tried from the same start.
      client_->Get<GameStateRepository>().QueuePlayerProfile(profile);
      show();
      client_->StepFor(300ms);
      // The screen must still stand after 300 ms, not merely have been asked for.
      EXPECT_FALSE(client_->Get<IDialogService>().GetDialogStackSceneNames().empty());
      // Without animation, so that nothing of this screen is left on the stack to satisfy the
      // check for the next.
      client_->Get<IDialogService>().HideAllDialogs(DialogResult::Abort, /*skip_animation=*/true);
      client_->StepFor(100ms);
    }
  }
}

TEST_F(CardsTroubleTest, WildFingersAndABadNetworkBreakNothing) {
  Random random(1);
  const auto card = [&] {
    CharacterModels cards = *PresentValue(client_->Get<ICollectionService>().Items());
    // Works on a copy of the list, made at each call, so cards that were used up meanwhile drop
    // out. At least one card that is owned and can still be upgraded has to remain for the pick.
    std::erase_if(cards, [](const auto& card) { return card->quantity == 0 || card->CardsNeededToUpgrade() == 0; });
    return random.Pick(cards);
  };
  const WildFingers::Playground cards = {
      .ways = {[&] { client_->Get<IDeckEditService>().ShowDeckSummary({}); },
               [&] { client_->Get<IDeckEditService>().ShowEditDeckScreen({}); },
               [&] { client_->Get<ICardViewerService>().ShowUpgradeScreen(card(), /*preview=*/false); },
               [&] { client_->Get<ICardViewerService>().ShowCardViewer(card()); },
               [&] { client_->Get<IWildcardService>().ShowWildcardCollectionScreen(); }},
      .serious = {"selectButton", "removeButton", "upgradeButton", "spendButton", "useButton",
                  "selectedWildcardUseButton"}};
  // The seeds are fixed, so a failure can be played again. The generator for the cards is not
  // reset between the rounds and goes on where it was.
  for (const int seed : {1, 2}) {
    SCOPED_TRACE(seed);
    LaunchIntoMenu();
    PlayWildly(cards, seed, 50);

    // What the clicking did to the deck is unknown, so it is read here, and the deck after the
    // next launch must be the same.
    const std::vector<std::string> bodyguards = Bodyguards();
    client_->SetPaused(true);
    client_->StepFor(500ms);
    LaunchIntoMenu();
    EXPECT_EQ(Bodyguards(), bodyguards);
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
