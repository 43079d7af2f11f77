/*
 * Maps the settings to their names in the file and keeps the list of accounts in order. The front
 * of that list is the account to be played, so putting another one there or removing it also
 * clears what was kept for the former player. Settings of the device, such as sound and language,
 * stay.
 */
#include "game/settings/persistent_game_config.h"

#include <algorithm>

namespace OrvikGames::Tamsic {
namespace {

// A new field that belongs to one player rather than to the device has to be cleared here as well,
// or the next account inherits it.
void ForgetPlayer(PersistentGameConfig& settings) {
  settings.user_restore_token.clear();
  settings.last_seen_message_timestamp.reset();
  settings.battlepass_upsell_last_shown_at = {};
  settings.battlepass_upsell_last_reward_tier_shown = {};
  settings.battlepass_upsell_last_completed_level_shown = {};
}

}  // namespace

bool ProfileConfig::IsSameAccount(const ProfileConfig& other) const {
  // One match is enough: the same id with a new token is still the same account. The id must be
  // present, since two empty optionals compare equal and would make one account of any two without
  // ids.
  return authentication_token == other.authentication_token || (profile_id && profile_id == other.profile_id);
}

void ProfileConfig::Describe(Fields<ProfileConfig>& fields) {
  fields("id", &ProfileConfig::profile_id)("authenticationToken", &ProfileConfig::authentication_token);
}

void InitDelayConfig::Describe(Fields<InitDelayConfig>& fields) {
  fields("stage", &InitDelayConfig::stage)("delay", &InitDelayConfig::delay);
}

void TimestampedInt::Describe(Fields<TimestampedInt>& fields) {
  fields("Value", &TimestampedInt::value)("Timestamp", &TimestampedInt::timestamp);
}

void Describe(EnumNames<BattlepassUpsellReason>& names) {
  using enum BattlepassUpsellReason;
  names(ShopScreen, "ShopScreen")(BattlepassScreen, "BattlepassScreen")(NewSeason, "NewSeason");
  names(RewardReached, "RewardReached")(CompletedCurrentLevels, "CompletedCurrentLevels")(None, "None");
}

void AccountChoiceConfig::Describe(Fields<AccountChoiceConfig>& fields) {
  fields("offered", &AccountChoiceConfig::offered)("chosen", &AccountChoiceConfig::chosen);
}

void PersistentGameConfig::Prefer(const ProfileConfig& profile) {
  const ProfileConfig preferred = profile;  // it may be one of the list
  // Has to be decided before the erase, which may take away the front. With A, B in the list,
  // preferring B gives B, A and forgets the former player; preferring A with a new token forgets
  // nothing. An empty list counts as a change.
  const bool is_other = profiles.empty() || !profiles.front().IsSameAccount(preferred);
  // Removes all entries of the account, so that it is listed once, with the token just given.
  std::erase_if(profiles, [&](const ProfileConfig& known) { return known.IsSameAccount(preferred); });
  profiles.insert(profiles.begin(), preferred);
  if (is_other) ForgetPlayer(*this);
}

void PersistentGameConfig::Remove(const ProfileConfig& profile) {
  // Looks for an equal entry, not merely the same account as in Prefer(). Without one, nothing
  // changes.
  const auto found = std::ranges::find(profiles, profile);
  if (found == profiles.end()) return;
  // Compared before the erase, which invalidates the iterator. The next account in the list, if
  // there is one, then moves to the front.
  if (found == profiles.begin()) ForgetPlayer(*this);
  profiles.erase(found);
}

// The quoted names are those in the file and need not match the members, as messageTimestamp
// shows. Renaming one would cut off the values already saved under it.
void PersistentGameConfig::Describe(Fields<PersistentGameConfig>& fields) {
  using Config = PersistentGameConfig;
  fields("eulaAccepted", &Config::eula_accepted);
  fields("cluster", &Config::target_cluster);
  fields("profiles", &Config::profiles);
  fields("initDelays", &Config::init_delays);
  fields("debugEnabled", &Config::debug_enabled);
  fields("musicEnabled", &Config::music_enabled);
  fields("sfxEnabled", &Config::sfx_enabled);
  fields("gameSpeedModifierIndex", &Config::game_speed_modifier_index);
  fields("networkStatusEnabled", &Config::network_status_enabled);
  fields("playerName", &Config::player_name);
  fields("selectedLanguage", &Config::selected_language);
  fields("rateGameAskedAtRank", &Config::rate_game_asked_at_rank);
  fields("rateGameAnswered", &Config::rate_game_answered);
  fields("rateGameShownCount", &Config::rate_game_shown_count);
  fields("restorationToken", &Config::restoration_token);
  fields("userRestoreToken", &Config::user_restore_token);
  fields("platformLoginsShown", &Config::platform_logins_shown);
  fields("lastToBackgroundTime", &Config::last_to_background_time);
  fields("appleUserId", &Config::apple_user_id);
  fields("appleIdToken", &Config::apple_id_token);
  fields("messageTimestamp", &Config::last_seen_message_timestamp);
  fields("attFlowDone", &Config::att_flow_done);
  fields("firstOpen", &Config::first_open);
  fields("deviceConfigUserOverride", &Config::device_config_player_override);
  // A reason that only a later version knows must not cost the player the whole file.
  fields("battlepassUpsellLastShownAt", &Config::battlepass_upsell_last_shown_at, {.allow_unknown_names = true});
  fields("battlepassUpsellLastRewardTierShownDict", &Config::battlepass_upsell_last_reward_tier_shown);
  fields("battlepassUpsellLastCompletedLevelShownDict", &Config::battlepass_upsell_last_completed_level_shown);
  fields("accountChoice", &Config::account_choice);
}

}  // namespace OrvikGames::Tamsic
