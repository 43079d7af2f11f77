#pragma once

#include "api/records/amounts.h"
#include "frontend/store/shop/i_store_service.h"
#include "game/cards/character_model.h"

namespace OrvikGames::Tamsic {

struct Campaign;

// Whether the player has a warlord who is let into the campaign, be he lent.
bool HasWarlordFor(const Campaign& campaign, int difficulty, const CharacterModels& cards, const CardData& card_data);

// What the store has for those who want to play a campaign. Both may be null.
struct CampaignOffers {
  static CampaignOffers In(const StoreItemModels& store, const Amounts& items_bought, const Campaign& campaign,
                           bool has_warlord);

  bool operator==(const CampaignOffers&) const = default;

  // Without it there is no warlord.
  Shared<const StoreItemModel> required_item;
  Shared<const StoreItemModel> upsell_item;
};

}  // namespace OrvikGames::Tamsic
