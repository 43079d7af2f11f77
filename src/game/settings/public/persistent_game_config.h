#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/records/record.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

// An account that has been played on this device.
struct ProfileConfig {
  std::optional<std::string> profile_id;
  std::string authentication_token;

  // The backend may give an account another token. The oldest clients knew no id.
  bool IsSameAccount(const ProfileConfig& other) const;

  static void Describe(Fields<ProfileConfig>& fields);
};

// Several accounts belong to the player, and he was asked which one he wants.
struct AccountChoiceConfig {
  std::vector<std::string> offered;  // profile ids
  // None if he has left it at that: he is not asked about the same accounts again.
  std::string chosen;

  static void Describe(Fields<AccountChoiceConfig>& fields);
};

// A developer's way to slow down one step of the start.
struct InitDelayConfig {
  int stage = 0;  // one value of InitFlags
  int delay = 0;  // in seconds

  static void Describe(Fields<InitDelayConfig>& fields);
};

struct TimestampedInt {
  int value = 0;
  Instant timestamp;

  static void Describe(Fields<TimestampedInt>& fields);
};

enum class BattlepassUpsellReason {
  ShopScreen,
  BattlepassScreen,
  NewSeason,
  RewardReached,
  CompletedCurrentLevels,
  None,
};

void Describe(EnumNames<BattlepassUpsellReason>& names);

// The settings file. Its tokens are the keys to the player's accounts: they are never logged or shown.
struct PersistentGameConfig {
  bool eula_accepted = false;
  std::optional<std::string> target_cluster;
  std::vector<ProfileConfig> profiles;
  std::vector<InitDelayConfig> init_delays;
  bool debug_enabled = false;
  bool music_enabled = true;
  bool sfx_enabled = true;
  int game_speed_modifier_index = 0;
  bool network_status_enabled = false;
  std::string player_name;
  // Empty for that of the system.
  std::string selected_language;
  int rate_game_asked_at_rank = 0;
  RateGameAnswer rate_game_answered = RateGameAnswer::Later;
  int rate_game_shown_count = 0;
  std::string restoration_token;
  std::string user_restore_token;
  int platform_logins_shown = 0;
  // In Unix seconds; 0 while the game is in the foreground.
  int last_to_background_time = 0;
  std::string apple_user_id;
  std::string apple_id_token;
  std::optional<Instant> last_seen_message_timestamp;
  bool att_flow_done = false;
  bool first_open = false;
  std::optional<std::string> device_config_player_override;
  OrderedMap<BattlepassUpsellReason, std::optional<Instant>> battlepass_upsell_last_shown_at;
  OrderedMap<std::string, TimestampedInt> battlepass_upsell_last_reward_tier_shown;
  OrderedMap<std::string, TimestampedInt> battlepass_upsell_last_completed_level_shown;
  AccountChoiceConfig account_choice;

  // The first account is played from the next start on. Whenever that is another one, what the settings keep for the
  // former player is forgotten.
  void Prefer(const ProfileConfig& profile);
  void Remove(const ProfileConfig& profile);

  static void Describe(Fields<PersistentGameConfig>& fields);
};

}  // namespace OrvikGames::Tamsic
