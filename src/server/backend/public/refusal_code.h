#pragma once

#include <algorithm>
#include <string_view>

namespace OrvikGames::Tamsic {

// With these two lists the local server refuses calls. Players can run into any of their codes, so each has a row in
// content/tables/errorCodes.xml.

// The rules of the game say no. Nothing is broken, so there is nothing that the support could look up.
inline constexpr std::string_view refusal_codes[] = {
    "abandoned",
    "battle_joined_elsewhere",
    "battle_locked",
    "battle_not_found",
    "cage_not_found",
    "card_at_max_level",
    "card_not_found",
    "card_not_owned",
    "card_shop_refresh_required",
    "clan_full",
    "clan_input_invalid",
    "clan_not_found",
    "code_already_redeemed",
    "community_link_already_rewarded",
    "customisation_locked",
    "display_name_taken",
    "duplicate_detected",
    "event_not_active",
    "event_not_found",
    "event_still_active",
    "illegal_move",
    "insufficient_cards",
    "insufficient_currency",
    "insufficient_energy",
    "insufficient_power",
    "insufficient_wildcards",
    "invalid_card_shop_item",
    "invalid_code",
    "invalid_deck",
    "invalid_display_name",
    "invalid_restoration_token",
    "invalid_wildcard",
    "invitation_required",
    "invitation_taken_up",
    "invitation_unanswered",
    "item_not_available",
    "item_not_found",
    "malformed_code",
    "match_not_found",
    "member_not_found",
    "message_empty",
    "message_not_found",
    "message_too_long",
    "no_strikes",
    "nothing_to_claim",
    "notification_not_found",
    "objective_not_complete",
    "objective_not_due",
    "objective_not_found",
    "owner_cannot_leave",
    "pack_already_unlocking",
    "pack_locked",
    "pack_not_found",
    "player_already_in_clan",
    "player_banned",
    "player_changed_abort",
    "player_changed_timeout",
    "player_not_found",
    "player_not_in_clan",
    "rank_too_low",
    "restoration_token_not_found",
    "stage_locked",
    "too_many_strikes",
};

// The game, the server or the account is not as it should be. These come with an id.
inline constexpr std::string_view fault_codes[] = {
    "foreign_request", "inbox_not_found",   "internal_error", "invalid_authentication_token",
    "invalid_count",   "invalid_request",   "invalid_stage",  "not_found",
    "session-expired", "unknown_community", "user_not_found",
};

constexpr bool IsAmong(const auto& codes, std::string_view code) {
  return std::ranges::find(codes, code) != std::ranges::end(codes);
}

// One of them; any other does not compile.
struct RefusalCode {
  consteval RefusalCode(const char* code) : text(code) {
    if (!IsAmong(refusal_codes, text) && !IsAmong(fault_codes, text)) throw "is missing in the lists above";
  }

  std::string_view text;
};

}  // namespace OrvikGames::Tamsic
