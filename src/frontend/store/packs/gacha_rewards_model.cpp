/*
 * Turns an award event into the models that a reveal shows one by one. Four helpers append to the
 * same list, currencies first, then cards, wildcards and customisations, and the order of those
 * calls is the order on the pages. Create then gives every reward the same card back and moves it
 * into a shared model of its own.
 */
#include "gacha_rewards_model.h"

#include "api/records/card_data.h"
#include "api/records/player_events.h"
#include "frontend/contracts/i_wildcard_service.h"

namespace OrvikGames::Tamsic {
namespace {

using RewardList = std::vector<GachaRewardModel>;

void AddCurrencies(const AwardItemsEvent& award, RewardList& rewards) {
  for (const auto& [id, amount] : award.awarded_currency) {
    rewards.push_back({.type = GachaRewardType::Currency, .id = id, .quantity = amount});
  }
}

// The copies that a dedication has brought are told apart from the others.
void AddCards(const AwardItemsEvent& award, const CardData& cards, std::string_view language, RewardList& rewards) {
  for (const AwardEventInventoryItem& item : award.awarded_items) {
    const Shared<const Character>* const card = cards.characters.Find(item.id);
    // An item whose id is not among the known characters yields no reward.
    if (!card) continue;
    GachaRewardModel reward = {.type = GachaRewardType::Card,
                               .id = item.id,
                               .fallback_name = (*card)->Name(language),
                               .rarity = (*card)->rarity,
                               .quantity = item.quantity - item.dedication_quantity,
                               .is_new = item.previous_quantity == 0};
    // An item of 3 copies, 1 of them from a dedication, gives a reward of 2 and then a marked one
    // of 1. A share of zero is left out. The first push must copy, because the same object is
    // altered and pushed again.
    if (reward.quantity > 0) rewards.push_back(reward);
    reward.quantity = item.dedication_quantity;
    // Without a dedication on the award, the second share is not marked.
    reward.is_dedication_reward = !award.dedication.empty();
    reward.dedication = award.dedication;
    if (reward.quantity > 0) rewards.push_back(reward);
  }
}

void AddWildcards(const AwardItemsEvent& award, const IWildcardService& wildcards, RewardList& rewards) {
  for (const AwardEventWildcard& wildcard : award.awarded_wildcards) {
    rewards.push_back({.type = GachaRewardType::Wildcard,
                       .id = wildcard.id,
                       .fallback_name = "Wildcard",
                       .rarity = wildcards.GetRarityForWildcardType(wildcard.id),
                       .quantity = wildcard.quantity,
                       .new_total = wildcard.new_total,
                       .max_total = wildcard.max_total});
  }
}

void AddCustomisations(const AwardItemsEvent& award, RewardList& rewards) {
  for (const AwardEventCustomisationItem& item : award.awarded_customisations) {
    // The event gives no count, so each counts as one new item. A type that cannot be parsed
    // becomes Invalid.
    rewards.push_back({.type = GachaRewardType::Customisation,
                       .id = item.id,
                       .quantity = 1,
                       .is_new = true,
                       .customisation_type = ParseOrDefault(item.type, CustomisationType::Invalid)});
  }
}

}  // namespace

bool GachaRewardModel::IsNotable() const {
  // Cards alone can fail this: one the player owned before and whose rarity is below Epic. The
  // comparison depends on the order of the Rarity values.
  return type != GachaRewardType::Card || is_new || rarity >= Rarity::Epic;
}

Shared<GachaRewardsModel> GachaRewardsModel::Create(const AwardItemsEvent& award, const CardData& cards,
                                                    const std::string& card_back_asset_id,
                                                    const IWildcardService& wildcards, std::string_view language) {
  RewardList rewards;
  AddCurrencies(award, rewards);
  AddCards(award, cards, language, rewards);
  AddWildcards(award, wildcards, rewards);
  AddCustomisations(award, rewards);

  // The pack is left empty here, and without one the reveal starts with the cards.
  const auto model = std::make_shared<GachaRewardsModel>();
  model->dedication = award.dedication;
  for (GachaRewardModel& reward : rewards) {
    reward.card_back_asset_id = card_back_asset_id;
    model->gacha_reward_models.push_back(std::make_shared<GachaRewardModel>(std::move(reward)));
  }
  return model;
}

}  // namespace OrvikGames::Tamsic
