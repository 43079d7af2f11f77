/*
 * Spends wildcards on a common card that lacks copies, and checks that the feast on the screen and
 * the payment on the server agree in the end. ChooseCard notes the card, its gap and the wildcards
 * held; IsPaidOnce compares the profile with these notes, so they have to be taken before anything
 * is spent. The feast begins before the server has answered, which is why most tests delay, refuse
 * or lose that answer. Two ways lead to the offer, from the collection of wildcards and from the
 * card itself.
 */
#include "api/records/player_profile.h"
#include "foundation/helpers/stream_helpers.h"
#include "frontend/cards/collection/card_texts.h"
#include "frontend/contracts/i_card_viewer_service.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/i_dialog_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class WildcardsTest : public GameTest {
 protected:
  WildcardsTest() {
    LaunchIntoMenu();
    ChooseCard();
  }

  // A common one that the player's wildcards can fill up.
  void ChooseCard() {
    card_ = FindCard();
    // A card that needs 10 copies and has 7 misses 3, and the price is one wildcard for each.
    missing_ = card_->CardsNeededToUpgrade() - card_->Owned();
    before_ = Held();
  }

  void Press(const char* control) {
    client_->Click(control);
    client_->StepFor(1s);
  }

  void ComeFromTheWildcards() {
    Press("tabs/MainCardsCollectionControl");
    Press("wildcardCollectionButton");
    Press("trueWildcardSetSection/common/selectWildcardButton");
    Press("selectedWildcardUseButton");
    // Typed into the search so that the card is the first in the list, which is the one clicked
    // below.
    client_->TypeInto("WildcardChooseCardScreen/searchInput", client_->Get<const CardTexts>().NameOf(*card_));
    client_->StepFor(500ms);
    Press("cardsList/cardImage");
  }
  void ComeFromTheCard() {
    client_->Get<ICardViewerService>().ShowUpgradeScreen(card_, /*preview=*/false);
    client_->StepFor(2s);
    Press("wildcardButton");
    Press("useWildcardPanel/trueWildcard");
    Press("useWildcardPanel/useButton");
  }

  int Held() const { return Profile()->wildcards.Find("COMMON")->current_amount; }
  // Counted from the newest profile, whereas card_ keeps the state from the time of the choice.
  int Copies() const { return CharacterModel(*Profile()->cards.Find(card_->id)).Owned(); }
  Shared<CharacterModel> FindCard() const {
    for (const auto& [id, record] : Profile()->cards) {
      const auto card = std::make_shared<CharacterModel>(record);
      // The gap must not be larger than what the player holds, or the offer could not fill the
      // card.
      const bool is_near = card->CardsNeededToUpgrade() - card->Owned() <= Held();
      if (card->rarity == Rarity::Common && card->IsWildcardUpgradeable() && is_near) return card;
    }
    // A world without such a card makes the test fail here with a reason, instead of later on a
    // missing button.
    throw std::logic_error("The player has no card that wildcards could fill up.");
  }

  // Whether the card has got its copies, for exactly so many wildcards.
  bool IsPaidOnce() const { return Copies() == card_->CardsNeededToUpgrade() && Held() == before_ - missing_; }
  std::string Progress() const { return client_->TextOf("sequenceProgress/progressText"); }

  Shared<CharacterModel> card_;
  int missing_ = 0, before_ = 0;
};

TEST_F(WildcardsTest, TheFeastBeginsAtOnceAndNoNewsDisturbIt) {
  ComeFromTheWildcards();
  // Both numbers are the same: a card that needs 8 copies shows "8/8".
  const std::string full = Format("{0}/{0}", card_->CardsNeededToUpgrade());
  // The answer takes four seconds and the checks below come after two, so they see the feast
  // without any confirmation.
  const Subscription slow = SwitchOn({.kind = Fault::Slow, .path = "/wildcards", .delay = 4s});
  client_->Click("spendButton");
  EXPECT_TRUE(client_->IsShown("sequenceContainer"));
  // Brings a profile in which nothing is spent yet. It must not set the progress back.
  client_->Get<GameStateRepository>().RefreshPlayerProfile();
  client_->StepFor(2s);
  EXPECT_EQ(Progress(), full);
  EXPECT_TRUE(client_->IsShown("SpendWildcard/upgradeButton"));
  // The profile still has the old number of copies, so the full progress above is shown in
  // advance.
  EXPECT_EQ(Copies(), card_->Owned());

  client_->StepUntil([&] { return IsPaidOnce(); });
  client_->StepFor(1s);
  // The true profile has arrived by now, and the progress must neither jump nor count the copies
  // twice.
  EXPECT_EQ(Progress(), full);
  client_->Back();
  client_->StepFor(1s);
  EXPECT_FALSE(client_->IsUsable("cardsList/cardImage")) << "It has enough copies now.";
}

TEST_F(WildcardsTest, ARefusalLeadsBackToTheOffer) {
  ComeFromTheWildcards();
  // Only the first try is refused, so the second one below can succeed.
  const Subscription refusal =
      SwitchOn({.kind = Fault::Error, .path = "/wildcards", .times = 1, .code = "insufficient_wildcards"});
  client_->Click("spendButton");
  // The feast has begun although a refusal is on its way; the offer comes back once it arrives.
  EXPECT_TRUE(client_->IsShown("sequenceContainer"));
  client_->StepUntil([&] { return client_->IsShown("spendButton"); });
  client_->StepFor(500ms);
  EXPECT_THAT(client_->TakeErrors(), testing::Not(testing::IsEmpty()));
  EXPECT_TRUE(Shows("Your wildcards could not be spent, so you still have them. Please try again later."));
  client_->Click("Continue");
  client_->StepFor(500ms);
  client_->Click("spendButton");
  client_->StepUntil([&] { return IsPaidOnce(); });
}

TEST_F(WildcardsTest, ALostAnswerCostsNothingMore) {
  ComeFromTheWildcards();
  // The connection breaks once, so the client is left without an answer to its first try.
  const Subscription loss = SwitchOn({.kind = Fault::CutOff, .path = "/wildcards", .times = 1});
  client_->Click("spendButton");
  client_->StepUntil([&] { return IsPaidOnce(); });
  // Time for a second payment to show, if there were one; IsPaidOnce would then fail below.
  client_->StepFor(3s);
  client_->TakeErrors();
  EXPECT_TRUE(client_->IsShown("SpendWildcard/upgradeButton"));
  EXPECT_TRUE(IsPaidOnce());
}

TEST_F(WildcardsTest, ABackendThatIsGoneEndsTheFeastWithoutSayingThatThePlayerStillHasThem) {
  ComeFromTheWildcards();
  client_->Tolerate("network_error");
  {
    // No call gets through until this block ends.
    const Subscription gone = SwitchOn({.kind = Fault::Refused, .path = "/v"});
    client_->Click("spendButton");
    // The client does not give up at the first failure, so the offer may take up to 15 seconds to
    // come back.
    client_->StepUntil([&] { return client_->IsShown("spendButton"); }, 15s);
    DismissError("No connection");
    client_->StepFor(500ms);
    client_->Click("spendButton");
    // The first try has an unknown end, so the second one must not celebrate in advance.
    EXPECT_FALSE(client_->IsShown("sequenceContainer")) << "Perhaps they are spent already.";
    DismissError("No connection");
  }
  client_->StepFor(31s);
  // Half a minute with the backend in reach, and the failed tries have cost nothing afterwards
  // either.
  EXPECT_EQ(Held(), before_);
  client_->Click("spendButton");
  client_->StepUntil([&] { return IsPaidOnce(); });
}

TEST_F(WildcardsTest, TheFeastLeadsToTheUpgradeFromEitherSide) {
  for (const bool is_from_card : {false, true}) {
    is_from_card ? ComeFromTheCard() : ComeFromTheWildcards();
    Press("spendButton");
    client_->StepUntil([&] { return IsPaidOnce(); });
    client_->StepFor(1s);
    Press("SpendWildcard/upgradeButton");
    // Only the upgrade screen is left, whichever way was taken: the screens on the way to it must
    // not pile up below.
    EXPECT_THAT(client_->Get<IDialogService>().GetDialogStackSceneNames(), testing::ElementsAre("UpgradeScreen"));
    client_->Get<IDialogService>().HideAllDialogs(DialogResult::Abort);
    client_->StepFor(1s);
    // The first card has its copies now, so the second round needs another one, with new notes for
    // IsPaidOnce.
    ChooseCard();
  }
}

TEST_F(WildcardsTest, TheChoiceClosesWhenNoneAreLeft) {
  ComeFromTheWildcards();
  // The change is made to a copy of the profile and queued in the client; the server is not told
  // of it.
  const auto profile = std::make_shared<PlayerProfile>(*Profile());
  profile->wildcards.Find("COMMON")->current_amount = 0;
  client_->Get<GameStateRepository>().QueuePlayerProfile(profile);
  client_->StepFor(500ms);
  // The open offer has to notice that nothing is left to spend.
  EXPECT_FALSE(client_->IsUsable("spendButton"));
  client_->Back();
  client_->StepFor(1s);
  EXPECT_TRUE(client_->IsShown("trueWildcardSetSection"));
  // One step back, the list of wildcards is still there, but none may be selected any more.
  EXPECT_FALSE(client_->IsShown("selectedWildcardPanel"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
