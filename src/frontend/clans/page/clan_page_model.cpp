/*
 * Decides whether an outsider can join or ask to, and names the obstacle otherwise.
 */
#include "clan_page_model.h"

namespace OrvikGames::Tamsic {

bool ClanPageModel::CanRequest() const {
  return clan.type == ClanType::Requests && IsEligible() && !has_pending_invite && !banned && inbox_enabled;
}

// An invitation stands in for type, rank and room, but not for a ban.
bool ClanPageModel::CanJoin() const {
  return ((clan.type == ClanType::Public && IsEligible()) || has_pending_invite) && !banned;
}

std::string ClanPageModel::Obstacle() const {
  if (power || CanRequest() || CanJoin()) return "";
  // The first match wins: with 50 of 50 members, even a banned player reads CLANS_FULL.
  return !HasRoom() ? "CLANS_FULL" : !HasRank() ? "CLANS_RANK_NEEDED" : banned ? "CLANS_BANNED" : "CLANS_CLOSED";
}

}  // namespace OrvikGames::Tamsic
