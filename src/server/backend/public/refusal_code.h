/*
 * Checks refusal codes while compiling, so that a misspelt or unlisted one cannot reach a client.
 * The array is the one list of them, and the constructor of the type below searches it for the
 * text it is given. A new code therefore needs a row in the array before any call can use it.
 */
#pragma once

#include <algorithm>
#include <string_view>

namespace OrvikGames::Tamsic {

// All codes with which the local server refuses calls. Players can run into any of them, so each has a row in
// content/tables/errorCodes.xml.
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
    "foreign_request",
    "illegal_move",
    "inbox_not_found",
    "insufficient_cards",
    "insufficient_currency",
    "insufficient_energy",
    "insufficient_power",
    "insufficient_wildcards",
    "internal_error",
    "invalid_authentication_token",
    "invalid_card_shop_item",
    "invalid_code",
    "invalid_count",
    "invalid_deck",
    "invalid_display_name",
    "invalid_request",
    "invalid_restoration_token",
    "invalid_stage",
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
    "not_found",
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
    "session-expired",
    "spam_detected",
    "stage_locked",
    "too_many_strikes",
    "unknown_community",
    "user_not_found",
};

// One of them; any other does not compile.
struct RefusalCode {
  // Not explicit, so a plain literal can stand wherever a RefusalCode is expected. Being
  // consteval, it runs in the compiler alone and costs nothing later.
  consteval RefusalCode(const char* code) : text(code) {
    // Nothing is ever thrown at run time: a throw that is reached in a constant evaluation stops
    // the build. "clan_full" is found and passes, "clan_ful" runs to the end and fails. The match
    // is exact, so "session-expired" needs its hyphen.
    if (std::ranges::find(refusal_codes, text) == std::ranges::end(refusal_codes)) throw "is missing in refusal_codes";
  }

  // Points to the caller's literal, not to the row in the array.
  std::string_view text;
};

}  // namespace OrvikGames::Tamsic
