/*
 * Ties the members of the server, advert, friendly match and device records to the string keys
 * they go by outside the program. Each Describe hands pairs of a key and a pointer to a member to
 * the Fields object it is given, and the calls can be chained. No value of a record is read or
 * changed on the way.
 */
#include "api/records/backend_settings.h"

namespace OrvikGames::Tamsic {

void ServerInfo::Describe(Fields<ServerInfo>& fields) {
  using Self = ServerInfo;
  fields("dev", &Self::dev)("cluster", &Self::cluster)("version", &Self::version);
}

void RewardedAdConfiguration::Describe(Fields<RewardedAdConfiguration>& fields) {
  fields("appId", &RewardedAdConfiguration::app_id);
}

void AdPlacement::Describe(Fields<AdPlacement>& fields) {
  using Self = AdPlacement;
  // The key is a literal apart from the member's name: renaming placement_id leaves "placementId"
  // as it is, while editing the literal changes the data format.
  fields("enabled", &Self::enabled)("location", &Self::location)("placementId", &Self::placement_id);
  fields("rewards", &Self::rewards)("heading", &Self::heading)("title", &Self::title);
  fields("description", &Self::description)("promotionText", &Self::promotion_text);
  fields("packAssetId", &Self::pack_asset_id)("nextAvailableOffset", &Self::next_available_offset)("seen", &Self::seen);
  fields("hidePackGlow", &Self::hide_pack_glow);
}

void AdConfigResponse::Describe(Fields<AdConfigResponse>& fields) {
  fields("placements", &AdConfigResponse::placements);
}

void FriendlyPvpConfigResponse::Describe(Fields<FriendlyPvpConfigResponse>& fields) {
  fields("decks", &FriendlyPvpConfigResponse::decks);
  fields("gameplayModifiers", &FriendlyPvpConfigResponse::gameplay_modifiers);
}

void DeviceConfig::Describe(Fields<DeviceConfig>& fields) {
  using Self = DeviceConfig;
  fields("id", &Self::id)("deviceScore", &Self::device_score)("memoryRequirement", &Self::memory_requirement);
}

void DeviceConfigResponse::Describe(Fields<DeviceConfigResponse>& fields) {
  fields("configs", &DeviceConfigResponse::configs)("overrides", &DeviceConfigResponse::overrides);
}

}  // namespace OrvikGames::Tamsic
