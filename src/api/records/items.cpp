/*
 * Describes the requests to buy and redeem items, open card packs and spend wildcards, along with
 * the answer to an upgrade.
 */
#include "api/records/items.h"

namespace OrvikGames::Tamsic {

void ItemBuyRequest::Describe(Fields<ItemBuyRequest>& fields) {
  using Self = ItemBuyRequest;
  fields("itemId", &Self::item_id)("count", &Self::count)("location", &Self::location);
  fields("returnReward", &Self::return_reward);
}

void ItemRedeemRequest::Describe(Fields<ItemRedeemRequest>& fields) {
  fields("code", &ItemRedeemRequest::code);
}

void ItemUpgradeResponse::Describe(Fields<ItemUpgradeResponse>& fields) {
  using Self = ItemUpgradeResponse;
  // The answer has owned and spent counts as well as currency changes, so one upgrade can report
  // on both the item and the currencies.
  fields("itemId", &Self::item_id)("owned", &Self::owned)("spent", &Self::spent)("upgrades", &Self::upgrades);
  fields("currencyChanges", &Self::currency_changes);
}

void GachaOpenUserCardPackRequest::Describe(Fields<GachaOpenUserCardPackRequest>& fields) {
  fields("slotIndex", &GachaOpenUserCardPackRequest::slot_index);
  // The same key as in ItemBuyRequest, so a rename has to cover both requests.
  fields("returnReward", &GachaOpenUserCardPackRequest::return_reward);
}

void SpendWildcardsRequest::Describe(Fields<SpendWildcardsRequest>& fields) {
  using Self = SpendWildcardsRequest;
  fields("wildcardId", &Self::wildcard_id)("amount", &Self::amount)("characterId", &Self::character_id);
}

}  // namespace OrvikGames::Tamsic
