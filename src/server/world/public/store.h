#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "api/records/backend_settings.h"
#include "api/records/customisation.h"
#include "api/records/store.h"

namespace OrvikGames::Tamsic::World {

// The packs that battles bring. In the store's list, their price is that of skipping their whole wait.
inline constexpr char recruit_pack[] = "PACK_FTUE", supply_pack[] = "PACK_SUPPLY", war_pack[] = "PACK_WAR",
                      royal_pack[] = "PACK_ROYAL";
// Opens the second track of the battle pass.
inline constexpr char pass_unlock[] = "PASS_PREMIUM";

// Brings a first warlord of the Hivrel.
inline constexpr char hive_starter[] = "PACK_HIVREL_STARTER";

// What the store wants to be seen.
inline constexpr char featured_offer[] = "OFFER_VANGUARD";

// Every item with all that it holds, in the language of this code. English stands in for those that the world lacks.
const StoreItemsResponse& Store(std::string_view language = "en");
// Whether a player can have the item only once.
bool IsUnique(const StoreItem& item);
// What has an end is on offer up to that time, again and again. These are the seconds from one beginning to the next.
int ReturnsAfter(const StoreItem& item);
// The seconds that a pack takes to unlock in its slot, or a free one or a video to come back. 0 for all others.
int WaitFor(std::string_view id);

// What the card shop offers on a day since 1970.
std::vector<CardShopItem> CardShopOn(std::int64_t day_number);

// Those that only a reward can bring have a negative rank.
const std::vector<CustomisationItem>& Cosmetics(std::string_view language = "en");

const AdConfigResponse& Advertisements(std::string_view language = "en");
// What a code in capitals can be redeemed for, once by each player. Empty for one that is unknown.
std::vector<Reward> RewardsForCode(std::string_view code);

}  // namespace OrvikGames::Tamsic::World
