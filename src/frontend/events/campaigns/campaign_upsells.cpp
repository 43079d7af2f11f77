/*
 * Turns a store item into the model of a large popup or of a small offer inside the campaign. Both
 * take their character from the first guaranteed card and lead to the same Preview when the player
 * wants to buy. The purchases under way are kept in purchases_ and end with this object.
 */
#include "campaign_upsells.h"

#include "engine/reactive/reactive.h"
#include "foundation/requests/request_operators.h"
#include "frontend/store/shop/i_store_service.h"
#include "frontend/store/shop/store_item_model.h"

#include "campaign_popup_models.h"

namespace OrvikGames::Tamsic {
namespace {

// Null if no card is certainly in it.
const CharacterModel* FirstCardOf(const StoreItemModel& item) {
  // The pointer is borrowed from the item, so it is good only as long as the item lives.
  return item.guaranteed_items.empty() ? nullptr : item.guaranteed_items.front().first.get();
}

}  // namespace

Shared<CampaignUpsellPopupModel> CampaignUpsells::CreateCampaignUpsellPopupModel(
    const Shared<const StoreItemModel>& item) {
  if (!item) return nullptr;
  const CharacterModel* const card = FirstCardOf(*item);
  // The callback shares ownership of the item, so it can still be bought after the caller has let
  // go of it. Without a guaranteed card, faction and character stay empty.
  return std::make_shared<CampaignUpsellPopupModel>(
      CampaignUpsellPopupModel{.player_faction = card ? NameOf(card->faction) : "",
                               .pack_asset_id = item->asset_id,
                               .character_id = card ? card->id : "",
                               .description = item->description,
                               .on_purchase_clicked = [this, item] { Preview(item); }});
}

// Unlike the popup, this takes the item's name and short description and leaves out the faction.
Shared<SmallPackUpsellModel> CampaignUpsells::CreateSmallPackUpsellModel(const Shared<const StoreItemModel>& item) {
  if (!item) return nullptr;
  const CharacterModel* const card = FirstCardOf(*item);
  return std::make_shared<SmallPackUpsellModel>(
      SmallPackUpsellModel{.title = item->display_name,
                           .description = item->short_description,
                           .character_id = card ? card->id : "",
                           .pack_asset_id = item->asset_id,
                           .on_purchase_clicked = [this, item] { Preview(item); }});
}

// Some items are bought at once.
void CampaignUpsells::Preview(const Shared<const StoreItemModel>& item) {
  (store_->PreviewItemForPurchase(item) | UseLoadingCounter(*loading_) | UseErrorService(*errors_))
      .Subscribe()
      .AddTo(purchases_);
}

}  // namespace OrvikGames::Tamsic
