/*
 * Builds the JSON payload that tracking reports for a preview, either a card's id alone or an
 * item's id with its call to action and costs. Each call replaces the whole payload, so nothing of
 * an earlier preview stays.
 */
#include "store_item_preview_data_provider.h"

namespace OrvikGames::Tamsic {

void StoreItemPreviewDataProvider::InitialiseTrackingData(const std::string& character_id) {
  payload_ = {{"character_id", character_id}};
}

void StoreItemPreviewDataProvider::InitialiseTrackingData(const std::string& item_id, bool call_to_action,
                                                          const std::optional<Price>& price) {
  payload_ = {{"item_id", item_id},
              {"call_to_action", call_to_action},
              {"coins_cost", GetValueFromPrice(price, "CN")},
              {"plasma_cost", GetValueFromPrice(price, "GM")}};
}

// No price gives 0. A price of 300 in "GM" gives a plasma_cost of 300 and a coins_cost of 0.
int StoreItemPreviewDataProvider::GetValueFromPrice(const std::optional<Price>& price, std::string_view currency_id) {
  return price && price->currency_id == currency_id ? price->amount : 0;
}

}  // namespace OrvikGames::Tamsic
