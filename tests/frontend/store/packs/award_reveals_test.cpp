/*
 * Checks first what list of rewards an award turns into, and then how the reveals of several
 * awards take turns. The list tests build an award, create the model from it with a small set of
 * cards and compare each reward as a line of words. The reveal tests start routines that show a
 * dialog each; the next award has to wait until the one before it was closed, skipped or stopped.
 * Time moves only when a test calls Pass, itself or through Reveal and Close.
 */
#include "frontend/store/packs/award_reveals.h"

#include "api/records/card_data.h"
#include "api/records/player_events.h"
#include "frontend/store/packs/gacha_rewards_model.h"

#include "packs_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::IsEmpty;

using Award = AwardItemsEvent;

const CardData& Cards() {
  // Built once and shared by the tests, which get it as const; those that need a repository of
  // cards take a copy.
  static const CardData data = [] {
    CardData cards;
    const auto add = [&](const std::string& id, Rarity rarity) {
      Character card;
      card.id = id;
      card.name = "Plain " + id;
      // Only German has a name of its own, so another language has to fall back to the plain one.
      card.localised_name = {{"de", "Deutsch " + id}};
      card.rarity = rarity;
      cards.characters[id] = std::make_shared<const Character>(card);
    };
    add("SQUIRE", Rarity::Common);
    add("LANCER", Rarity::Epic);
    return cards;
  }();
  return data;
}

// --- What an award is made of

struct RareWildcards final : FakeWildcards {
  // Whatever the wildcard is called, its rarity is Rare, so the "Rare" in the expected words is
  // known to come from here.
  Rarity GetRarityForWildcardType(const std::string&) const override { return Rarity::Rare; }
};

// Such as "Card LANCER x2 Epic new". An asterisk marks what somebody in a hurry is shown too.
std::string InWords(const GachaRewardModel& reward) {
  // Indexed by the number of the reward type, so the order has to follow GachaRewardType; a new
  // type needs its word here too.
  const char* const types[] = {"Currency", "Card", "Customisation", "Wildcard"};
  std::string words = Format("{0} {1} x{2} {3}", types[static_cast<int>(reward.type)], reward.id, reward.quantity,
                             NameOf(reward.rarity));
  if (reward.is_new) words += " new";
  if (reward.is_dedication_reward) words += " of " + reward.dedication;
  // An unknown customisation type is left out of the words, which is why "ODD" ends in "new"
  // alone.
  if (reward.customisation_type != CustomisationType::Invalid) words += ' ' + NameOf(reward.customisation_type);
  if (reward.type == GachaRewardType::Wildcard) words += Format(" {0}/{1}", reward.new_total, reward.max_total);
  return reward.IsNotable() ? words + " *" : words;
}

struct RewardListCase {
  const char* name;
  std::function<void(Award&)> fill;
  std::vector<std::string> rewards;
};

// GoogleTest finds this by its name and prints the case's name instead of the bytes of the struct.
void PrintTo(const RewardListCase& list, std::ostream* out) {
  *out << list.name;
}

class RewardListTest : public testing::TestWithParam<RewardListCase> {};

TEST_P(RewardListTest, HoldsWhatTheAwardBrings) {
  Award award;
  GetParam().fill(award);
  const auto model = GachaRewardsModel::Create(award, Cards(), "SLEEVE", RareWildcards(), "de");
  std::vector<std::string> rewards;
  for (const Shared<GachaRewardModel>& reward : model->gacha_reward_models) {
    rewards.push_back(InWords(*reward));
    // Each reward carries the card back, of whatever kind it is, not the cards alone.
    EXPECT_EQ(reward->card_back_asset_id, "SLEEVE");
  }
  EXPECT_THAT(rewards, ElementsAreArray(GetParam().rewards));
  EXPECT_EQ(model->dedication, award.dedication);
}

INSTANTIATE_TEST_SUITE_P(
    Awards, RewardListTest,
    testing::Values(
        RewardListCase{"Nothing", [](Award&) {}, {}},
        RewardListCase{"AllKindsInTheirOrder",
                       [](Award& award) {
                         // Filled in nearly the reverse of the expected order, which is currency,
                         // cards, wildcards, customisations. "of tomorrow" is a type the client
                         // does not know; the reward is still kept.
                         award.awarded_customisations = {{"KNIGHT", "AVATAR"}, {"ODD", "of tomorrow"}};
                         award.awarded_wildcards = {{"RARE", 2, 12, 30}};
                         // One copy on top of four is neither new nor precious, so SQUIRE is the
                         // one line here without an asterisk.
                         award.awarded_items = {{.id = "SQUIRE", .quantity = 1, .previous_quantity = 4}};
                         award.awarded_currency = {{"GM", 5}, {"CN", 200}};
                       },
                       {"Currency GM x5 Invalid *", "Currency CN x200 Invalid *", "Card SQUIRE x1 Common",
                        "Wildcard RARE x2 Rare 12/30 *", "Customisation KNIGHT x1 Invalid new Avatar *",
                        "Customisation ODD x1 Invalid new *"}},
        RewardListCase{"WhatIsNewOrPreciousMatters",
                       [](Award& award) {
                         // An omitted previous_quantity counts as none owned, which makes the
                         // first SQUIRE new and notable. With one owned the next is plain, while
                         // LANCER is notable through its rarity though nine were there before.
                         award.awarded_items = {{.id = "SQUIRE", .quantity = 1},
                                                {.id = "SQUIRE", .quantity = 2, .previous_quantity = 1},
                                                {.id = "LANCER", .quantity = 1, .previous_quantity = 9}};
                       },
                       {"Card SQUIRE x1 Common new *", "Card SQUIRE x2 Common", "Card LANCER x1 Epic *"}},
        RewardListCase{"DedicatedCopiesLieApart",
                       [](Award& award) {
                         award.dedication = "VHARN";
                         // Of three SQUIRE one is dedicated, which gives two lines, x2 and x1.
                         // Both LANCER are dedicated, so no line with x0 remains for the others.
                         award.awarded_items = {
                             {.id = "SQUIRE", .quantity = 3, .previous_quantity = 1, .dedication_quantity = 1},
                             {.id = "LANCER", .quantity = 2, .previous_quantity = 1, .dedication_quantity = 2}};
                       },
                       {"Card SQUIRE x2 Common", "Card SQUIRE x1 Common of VHARN", "Card LANCER x2 Epic of VHARN *"}},
        RewardListCase{"CardsThatNobodyKnowsAreLeftOut",
                       [](Award& award) {
                         // Two ways to be left out: an id that is not among the cards, and a known
                         // card with a quantity of 0.
                         award.awarded_items = {{.id = "OF_TOMORROW", .quantity = 1}, {.id = "SQUIRE", .quantity = 0}};
                       },
                       {}}),
    [](const auto& info) { return std::string(info.param.name); });

TEST(RewardNameTest, IsInTheLanguageOfThePlayerWhereOurTextsHaveNone) {
  Award award;
  award.awarded_items = {{.id = "SQUIRE", .quantity = 1}};
  const auto name_in = [&](std::string_view language) {
    return GachaRewardsModel::Create(award, Cards(), "", FakeWildcards(), language)
        ->gacha_reward_models.front()
        ->fallback_name;
  };
  EXPECT_EQ(name_in("de"), "Deutsch SQUIRE");
  EXPECT_EQ(name_in("en"), "Plain SQUIRE");
}

// --- How awards are shown

class AwardRevealsTest : public PacksTest {
 protected:
  AwardRevealsTest() {
    repository.SetCardData(std::make_shared<const CardData>(Cards()));
    Pass();
  }

  RoutineHandle Reveal(int coins) {
    const auto award = std::make_shared<Award>();
    if (coins > 0) award->awarded_currency["CN"] = coins;
    // Runs in the fixture's own runner, so the reveal outlives this call and the handle tells when
    // it is over.
    const RoutineHandle reveal = around_.routines.Start(service_->RevealGachaPackContents(award));
    Pass();
    return reveal;
  }
  void Close(std::size_t dialog) {
    dialogs_.requests.at(dialog)->Close(DialogResult::Abort, false);
    // Two steps, so that the closed reveal has ended and the next dialog has opened by the time a
    // test looks.
    Pass();
    Pass();
  }
  std::size_t Dialogs() const { return dialogs_.requests.size(); }
};

TEST_F(AwardRevealsTest, AwardsThatComeTogetherAreShownOneAfterTheOther) {
  const RoutineHandle first = Reveal(1), second = Reveal(2), third = Reveal(3);
  // All three have been started, yet a single dialog is open; the others wait in the order in
  // which they came.
  EXPECT_THAT(dialogs_.GetDialogStackSceneNames(), ElementsAre("Gacha"));
  Close(0);
  EXPECT_TRUE(first.HasEnded());
  ASSERT_EQ(Dialogs(), 2u);
  EXPECT_FALSE(second.HasEnded());
  Close(1);
  EXPECT_TRUE(second.HasEnded());
  ASSERT_EQ(Dialogs(), 3u);
  Close(2);
  EXPECT_TRUE(third.HasEnded());
}

TEST_F(AwardRevealsTest, AnAwardOfNothingKeepsNobodyWaiting) {
  const RoutineHandle first = Reveal(1), nothing = Reveal(0), last = Reveal(2);
  Close(0);
  Pass();
  EXPECT_TRUE(nothing.HasEnded());
  // Two dialogs for three awards: the empty one ended in its turn without opening any.
  EXPECT_EQ(Dialogs(), 2u);
}

TEST_F(AwardRevealsTest, ADialogThatDoesNotOpenCountsAsSeen) {
  dialogs_.is_duplicate = true;
  EXPECT_TRUE(Reveal(1).HasEnded());
  dialogs_.is_duplicate = false;
  const RoutineHandle next = Reveal(2);
  // Dialog 0 is that of the second reveal; the one turned away left no request behind. Had it kept
  // its turn, this one would never have opened.
  Close(0);
  EXPECT_TRUE(next.HasEnded());
}

TEST_F(AwardRevealsTest, OneThatIsStoppedMakesWayForTheNext) {
  // Declared outside the block, as it has to be looked at after the runner named screen is gone.
  RoutineHandle waiting;
  {
    RoutineRunner screen;
    const auto award = std::make_shared<Award>();
    award->awarded_currency["CN"] = 1;
    screen.Start(service_->RevealGachaPackContents(award));
    // One reveal is on show and this one waits behind it. Both belong to screen and stop with it,
    // so a place in the middle of the queue has to be freed as well.
    screen.Start(service_->RevealGachaPackContents(award));
    waiting = Reveal(2);
    ASSERT_EQ(Dialogs(), 1u);
    EXPECT_FALSE(dialogs_.requests[0]->result.State()->HasEnded());
  }
  // Stopping the reveal also ended its dialog, without anybody closing it.
  EXPECT_TRUE(dialogs_.requests[0]->result.State()->HasEnded());
  Pass();
  // Just one more dialog: the second reveal of screen was stopped before its turn and opened none.
  ASSERT_EQ(Dialogs(), 2u);
  Close(1);
  EXPECT_TRUE(waiting.HasEnded());
}

TEST_F(AwardRevealsTest, TheFirstWildcardsAreALessonOfTheTutorial) {
  const auto reveal = [&] {
    const auto award = std::make_shared<Award>();
    // Two kinds of wildcard in one award, but the lesson is called for once.
    award->awarded_wildcards = {{"RARE", 1, 1, 30}, {"EPIC", 1, 1, 30}};
    around_.routines.Start(service_->RevealGachaPackContents(award));
    Pass();
    Close(Dialogs() - 1);
    return around_.TakeCalls();
  };
  EXPECT_THAT(reveal(), ElementsAre("FirstWildcardReceived"));
  // From here on the settings say that the lesson was seen, so the same award calls for nothing.
  Configure(R"({"frontend":{"seenFirstWildcard":true}})");
  EXPECT_THAT(reveal(), IsEmpty());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
