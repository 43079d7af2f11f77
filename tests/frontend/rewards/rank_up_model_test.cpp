/*
 * Checks how rank-up events become a list of rewards. A RankUpModel is built from an event and the
 * card data, RewardsOf turns it into rewards, and the tests compare their kinds, contents and
 * order. Ordinary and honour ranks have events of their own but end in the same model.
 */
#include "frontend/rewards/rank_up_model.h"

#include <gmock/gmock.h>

#include "api/records/card_data.h"
#include "api/records/player_events.h"
#include "engine/text/format.h"
#include "frontend/rewards/rank_up_reward_model.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum RankUpRewardType;

// Three features share rank 5, so that one rank can open several at once. Of the texts only
// HONOUR_RANK_UP_TITLE belongs to an honour rank; the similar RANK_UP_HONOUR_TITLE is there to be
// left out.
CardData Cards() {
  CardData cards;
  cards.consts = {.shop_unlock_rank = 2,
                  .game_speed_modifier_unlock_rank = 3,
                  .campaigns_unlock_rank = 4,
                  .seasons_unlock_rank = 5,
                  .tamsic_unlock_rank = 5,
                  .honour_ranks_unlock_rank = 0};
  cards.consts.clan_settings.unlock_rank = 5;
  cards.localisation = {{"RANK_UP_HONOUR_TITLE", "Glory"}, {"HONOUR_RANK_UP_TITLE", "More glory"}, {"OTHER", "text"}};
  return cards;
}

RankUpEvent RankUp(int rank) {
  RankUpEvent event;
  event.rank = rank;
  return event;
}

// Keeps the order of the rewards, so ElementsAre checks the order too.
std::vector<RankUpRewardType> TypesOf(const RankUpModel& model) {
  std::vector<RankUpRewardType> types;
  for (const auto& reward : RewardsOf(model)) types.push_back(reward->reward_type);
  return types;
}

TEST(RankUpModel, TellsWhatTheRankOpens) {
  // A feature is told only at exactly its own rank: rank 3 no longer mentions the shop of rank 2.
  EXPECT_THAT(TypesOf({RankUp(2), Cards(), true, true, true}), ElementsAre(ShopUnlocked));
  EXPECT_THAT(TypesOf({RankUp(3), Cards(), true, true, true}), ElementsAre(GameSpeedModifierUnlocked));
  EXPECT_THAT(TypesOf({RankUp(4), Cards(), true, true, true}), ElementsAre(CampaignsUnlocked));
  EXPECT_THAT(TypesOf({RankUp(5), Cards(), true, true, true}),
              ElementsAre(SeasonsUnlocked, TamsicUnlocked, ClansUnlocked));
  // With the three switches off, rank 5 has nothing to tell, though the same rank gave three
  // rewards above.
  EXPECT_THAT(TypesOf({RankUp(5), Cards(), false, false, false}), IsEmpty());
  // An honour rank of 0 means that there are none, and not that they open with the first rank.
  EXPECT_THAT(TypesOf({RankUp(0), Cards(), true, true, true}), IsEmpty());
  CardData cards = Cards();
  cards.consts.honour_ranks_unlock_rank = 9;
  EXPECT_THAT(TypesOf({RankUp(9), cards, true, true, true}), ElementsAre(HonourRanksUnlocked));
}

TEST(RankUpModel, ListsEachRewardWithWhatItIs) {
  RankUpEvent event = RankUp(2);
  // Both wildcard flags are set, yet a single WildcardCaps row is expected below.
  event.reward = {.deck_points = 6,
                  .deck_slots = 1,
                  .unlocked_characters = {"CHAR_1", "CHAR_2"},
                  .currency_awarded = {{"GM", 5}, {"CN", 2500}},
                  .unlocked_customisation = {{"SLEEVE_LINEN", "cardSleeve"}, {"HAT", "hat"}},
                  .wildcard_caps = true,
                  .wildcard_chance = true};
  std::vector<std::string> rewards;
  for (const auto& reward : RewardsOf({event, Cards(), true, true, true})) {
    rewards.push_back(Format("{0} {1} {2}", reward->reward_type, reward->id, reward->amount));
    if (reward->id == "SLEEVE_LINEN") {
      EXPECT_EQ(reward->customisation_type, CustomisationType::CardSleeve);
    } else if (reward->id == "HAT") {
      // An unknown kind such as "hat" is still listed as a reward, only with the type Invalid.
      EXPECT_EQ(reward->customisation_type, CustomisationType::Invalid);
    }
  }
  // Writes an expected reward in the format used above. An opened feature has neither id nor
  // amount, which the defaults cover.
  const auto row = [](RankUpRewardType type, const char* id = "", int amount = 0) {
    return Format("{0} {1} {2}", type, id, amount);
  };
  EXPECT_THAT(rewards,
              ElementsAre(row(ShopUnlocked), row(WildcardCaps), row(DeckSlots, "", 1), row(DeckPoints, "", 6),
                          row(Currency, "GM", 5), row(Currency, "CN", 2500), row(Customisation, "SLEEVE_LINEN"),
                          row(Customisation, "HAT"), row(CardsUnlocked, "CHAR_1"), row(CardsUnlocked, "CHAR_2")));
}

TEST(RankUpModel, AnHonourRankBringsItsGiftsAndItsOwnWords) {
  HonourRankUpEvent event;
  event.honour_rank = 3;
  event.rewards = {.awarded_currency = {{"GM", 50}}, .awarded_customisations = {{"TITLE_LEGEND", "title"}}};
  const RankUpModel model(event, Cards());
  EXPECT_TRUE(model.is_honour_rank);
  EXPECT_EQ(model.rank, 3);
  EXPECT_THAT(TypesOf(model), ElementsAre(Currency, Customisation));
  // The whole map is compared, so a text too many would fail here as well.
  EXPECT_EQ(model.localisations, (OrderedMap<std::string, std::string>{{"HONOUR_RANK_UP_TITLE", "More glory"}}));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
