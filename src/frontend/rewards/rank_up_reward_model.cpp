/*
 * Turns the record of a new rank into a flat list of rewards, one entry for each thing to present.
 * The order in which entries are added is the order of the list: unlocked features, wildcards,
 * deck limits, currencies, cosmetics and at last cards. Each entry carries the model's
 * localisations, so a view can find its texts without the rank-up model.
 */
#include "rank_up_reward_model.h"

#include <memory>
#include <utility>

#include "frontend/rewards/rank_up_model.h"

namespace OrvikGames::Tamsic {

std::vector<Shared<RankUpRewardModel>> RewardsOf(const RankUpModel& model) {
  using enum RankUpRewardType;
  std::vector<Shared<RankUpRewardModel>> rewards;
  // The defaults fill what a kind of reward has no use for: a feature needs only its type, and
  // only a cosmetic sets the last argument.
  const auto add = [&](RankUpRewardType type, const std::string& id = {}, int amount = 0,
                       CustomisationType cosmetic = CustomisationType::Avatar) {
    rewards.push_back(
        std::make_shared<RankUpRewardModel>(RankUpRewardModel{type, id, amount, cosmetic, model.localisations}));
  };
  const std::pair<bool, RankUpRewardType> unlocks[] = {{model.campaigns_unlocked, CampaignsUnlocked},
                                                       {model.seasons_unlocked, SeasonsUnlocked},
                                                       {model.tamsic_unlocked, TamsicUnlocked},
                                                       {model.clans_unlocked, ClansUnlocked},
                                                       {model.honour_ranks_unlocked, HonourRanksUnlocked},
                                                       {model.shop_unlocked, ShopUnlocked},
                                                       {model.game_speed_modifier_unlocked, GameSpeedModifierUnlocked}};
  for (const auto& [is_unlocked, type] : unlocks) {
    if (is_unlocked) add(type);
  }
  // Higher limits come with a higher chance, so there is no need to tell of both.
  if (model.wildcard_caps_increased) {
    add(WildcardCaps);
  } else if (model.wildcard_chance_increased) {
    add(WildcardChance);
  }
  // Two new slots make one entry with an amount of 2, not two entries; zero or less makes none.
  if (model.deck_slots > 0) add(DeckSlots, {}, model.deck_slots);
  if (model.deck_points > 0) add(DeckPoints, {}, model.deck_points);
  for (const auto& [id, amount] : model.currency_awarded) add(Currency, id, amount);
  for (const CustomisationItemId& item : model.unlocked_customisation) {
    // Where the type falls back to Invalid, the item still keeps its place in the list.
    add(Customisation, item.id, 0, ParseOrDefault(item.type, CustomisationType::Invalid));
  }
  for (const std::string& id : model.unlocked_characters) add(CardsUnlocked, id);
  return rewards;
}

}  // namespace OrvikGames::Tamsic
