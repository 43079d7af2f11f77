#pragma once

#include <optional>
#include <string>

#include "engine/lifetime/delegate.h"
#include "foundation/types/price.h"

namespace OrvikGames::Tamsic {

// An offer on the screen of a campaign.
struct SmallPackUpsellModel {
  std::string title, description;
  std::string character_id;  // empty if no card is certainly in it
  std::string pack_asset_id;
  Delegate<> on_purchase_clicked;
};

// Offers the pack without whose warlord the campaign cannot be played.
struct CampaignUpsellPopupModel {
  std::string player_faction;  // the name of a Faction, or empty
  std::string pack_asset_id, character_id, description;
  Delegate<> on_purchase_clicked;
};

struct ResetStrikesModel {
  std::optional<Price> reset_price;
};

struct PVPCampaignMatchRetryModel {
  Delegate<> on_retry_clicked, on_dismiss_clicked;
};

}  // namespace OrvikGames::Tamsic
