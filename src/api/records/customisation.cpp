/*
 * Describes a player's chosen customisations, the items to choose from and the requests to select
 * them or mark them as seen. PlayerCustomisations has one key for each slot, while the requests
 * carry their items under a single key.
 */
#include "api/records/customisation.h"

namespace OrvikGames::Tamsic {

void PlayerCustomisations::Describe(Fields<PlayerCustomisations>& fields) {
  using Self = PlayerCustomisations;
  fields("avatar", &Self::avatar)("banner", &Self::banner)("border", &Self::border)("title", &Self::title);
  fields("cardSleeve", &Self::card_sleeve)("warlordFrame", &Self::warlord_frame);
}

void CustomisationItemId::Describe(Fields<CustomisationItemId>& fields) {
  // The id carries null_if_empty here but not in CustomisationItem, so an empty id may be treated
  // differently in the two records.
  fields("id", &CustomisationItemId::id, {.null_if_empty = true})("type", &CustomisationItemId::type);
}

void CustomisationItem::Describe(Fields<CustomisationItem>& fields) {
  using Self = CustomisationItem;
  fields("id", &Self::id)("type", &Self::type)("description", &Self::description)("rankUnlock", &Self::rank_unlock);
  fields("warlordUnlock", &Self::warlord_unlock)("liveDate", &Self::live_date)("unlocked", &Self::unlocked);
  fields("seen", &Self::seen);
}

void GetCustomisationResponse::Describe(Fields<GetCustomisationResponse>& fields) {
  fields("customisation", &GetCustomisationResponse::customisation);
}

void SelectCustomisationsRequest::Describe(Fields<SelectCustomisationsRequest>& fields) {
  fields("items", &SelectCustomisationsRequest::items);
}

void SeenCustomisationsRequest::Describe(Fields<SeenCustomisationsRequest>& fields) {
  // The key is "itemsSeen", not the "items" of SelectCustomisationsRequest, so the two request
  // bodies cannot be swapped.
  fields("itemsSeen", &SeenCustomisationsRequest::items_seen);
}

}  // namespace OrvikGames::Tamsic
