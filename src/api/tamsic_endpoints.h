/*
 * Holds backend paths as constants, each to be put after the root of the API. They are inline, so
 * the files that include them share one definition. TamsicApi passes them to its calls and adds a
 * query where one is needed.
 */
#pragma once

// The paths of the calls that belong to no group.
namespace OrvikGames::Tamsic::TamsicEndpoints {

inline constexpr char server_info[] = "/";
inline constexpr char cancel_account_deletion[] = "/accounts/v2/cancel-delete";
inline constexpr char schedule_account_deletion[] = "/accounts/v2/delete";
inline constexpr char create_restoration_token[] = "/accounts/v2/restoration-tokens";
inline constexpr char restore_account[] = "/accounts/v2/restoration-tokens/restore";
inline constexpr char upsert_restoration_token[] = "/accounts/v2/restoration-tokens/token";
// Deletion is a POST to a path of its own, not another method on the path above.
inline constexpr char delete_restoration_token[] = "/accounts/v2/restoration-tokens/token/delete";
inline constexpr char ad_config[] = "/data/v1/ad-config";
// A query that begins with "?" is appended to this path, so the constant must not hold one itself.
// The same goes for rewarded_ad_config.
inline constexpr char card_database[] = "/data/v1/card-database";
inline constexpr char device_configs[] = "/data/v1/device-configs";
inline constexpr char friendly_pvp_config[] = "/data/v1/friendly-pvp-config";
inline constexpr char mock_battle_templates[] = "/data/v1/mock-battle-templates";
inline constexpr char remote_config[] = "/data/v1/remote-config";
inline constexpr char rewarded_ad_config[] = "/iron-source/v1/config";
// From here on the paths say "me" and carry no player id, so the session of the request has to
// tell whose data is meant.
inline constexpr char characters_seen[] = "/players/v2/me/characters-seen";
inline constexpr char claim_objective[] = "/players/v2/me/claim-objective";
inline constexpr char complete_ftue[] = "/players/v2/me/complete-ftue";
inline constexpr char players_login[] = "/players/v2/me/login";
inline constexpr char rate_game_shown[] = "/players/v2/me/rate-game-shown";
inline constexpr char refresh_objective_slot[] = "/players/v2/me/refresh-objective-slot";
inline constexpr char seen_objectives[] = "/players/v2/me/seen-objectives";
inline constexpr char track[] = "/players/v2/me/track";

}  // namespace OrvikGames::Tamsic::TamsicEndpoints
