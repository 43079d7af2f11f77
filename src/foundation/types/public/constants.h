#pragma once

#include <chrono>

namespace OrvikGames::Tamsic {

// The ids, names and limits of the whole game.

namespace CurrencyIds {
inline constexpr char coins[] = "CN";
inline constexpr char energy[] = "EN";
inline constexpr char gems[] = "GM";
inline constexpr char kills[] = "KL";
inline constexpr char matchmaker_rating[] = "MR";
inline constexpr char xp[] = "XP";
}  // namespace CurrencyIds

namespace PlayerProfileProperties {
inline constexpr char display_name[] = "displayName";
inline constexpr char wallet[] = "wallet";
inline constexpr char decks[] = "decks";
inline constexpr char cards[] = "cards";
inline constexpr char gacha_slots[] = "gachaSlots";
inline constexpr char events[] = "events";
inline constexpr char ftue_stages_complete[] = "ftueStagesComplete";
inline constexpr char warlords_fought[] = "warlordsFought";
inline constexpr char items_bought[] = "itemsBought";
inline constexpr char objective_slots[] = "objectiveSlots";
inline constexpr char gacha_chests_opened[] = "gachaChestsOpened";
inline constexpr char battles_won[] = "battlesWon";
inline constexpr char value_trackers[] = "valueTrackers";
inline constexpr char currencies[] = "currencies";
inline constexpr char timestamp_offsets[] = "timestampOffsets";
inline constexpr char timestamps[] = "timestamps";
inline constexpr char last_campaign_seen[] = "lastCampaignSeen";
inline constexpr char live_events[] = "liveEvents";
inline constexpr char customisation[] = "customisation";
inline constexpr char clan[] = "clan";
}  // namespace PlayerProfileProperties

namespace PlayerProfileEventTypes {
inline constexpr char award_items[] = "award-items";
inline constexpr char rank_up[] = "rank-changed";
}  // namespace PlayerProfileEventTypes

// Why the backend has given something.
namespace AwardReasons {
inline constexpr char rewarded_video[] = "rewarded-video";
}  // namespace AwardReasons

namespace PackIds {
inline constexpr char kill[] = "PACK_KILL";
inline constexpr char timed_free[] = "PACK_TIMED_FREE";
}  // namespace PackIds

namespace RarityNames {
inline constexpr char common[] = "Common";
inline constexpr char rare[] = "Rare";
inline constexpr char epic[] = "Epic";
inline constexpr char legendary[] = "Legendary";
}  // namespace RarityNames

// What an upgrade can raise.
namespace CharacterAttribute {
inline constexpr char melee[] = "melee";
inline constexpr char ranged[] = "ranged";
inline constexpr char wounds[] = "wounds";
inline constexpr char psychic[] = "psychic";
}  // namespace CharacterAttribute

namespace DeckType {
inline constexpr char war[] = "deck_war";
inline constexpr char friendly_pvp[] = "deck_friendly";
}  // namespace DeckType

namespace GameControlValues {
inline constexpr int shop_unlock_rank = 2;
inline constexpr int campaigns_unlock_rank = 4;
}  // namespace GameControlValues

namespace TeamIndex {
inline constexpr int player_team_index = 0;
inline constexpr int enemy_team_index = 1;
}  // namespace TeamIndex

namespace NotificationConstants {
inline constexpr std::chrono::seconds notification_polling_timeout{30};
inline constexpr std::chrono::seconds notification_polling_interval{15};
inline constexpr int notifications_limit = 50;
}  // namespace NotificationConstants

namespace ClanConstants {
inline constexpr int max_search_responses = 100;
inline constexpr int search_limit = 50;
inline constexpr int max_chat_responses = 1000;
inline constexpr int chat_limit = 50;
inline constexpr std::chrono::seconds chat_polling_timeout{30};
inline constexpr std::chrono::seconds chat_polling_interval{10};
inline constexpr int bans_limit = 5000;
inline constexpr std::chrono::seconds polling_restart_time_limit{300};
}  // namespace ClanConstants

namespace DeckDisplayConstants {
// The list of a deck that may hold more cards than this scrolls.
inline constexpr int default_deck_length = 9;
}  // namespace DeckDisplayConstants

// The backend knows no desktop, so there too the client calls itself by these.
namespace StoreName {
inline constexpr char current[] = "googleplay";
}  // namespace StoreName

namespace PlatformNames {
inline constexpr char pc[] = "pc";
inline constexpr char android[] = "android";
inline constexpr char ios[] = "ios";
inline constexpr char current_platform[] = "android";
}  // namespace PlatformNames

namespace RequestExceptionProperties {
inline constexpr char params_property[] = "params";
}  // namespace RequestExceptionProperties

}  // namespace OrvikGames::Tamsic
