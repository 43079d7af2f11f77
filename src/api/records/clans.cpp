/*
 * Describes the clan records, turns offsets in seconds into moments and builds name plates from
 * player profiles. GetClanResponse and ListBansResponse are where the times of a whole answer are
 * worked out: they pass one moment down to the bans and the clan, and the clan passes it on to its
 * display info. Name plates go the other way, gathering a few values from a profile whose season
 * and clan may be missing.
 */
#include "api/records/clans.h"

#include <stdexcept>

#include "api/records/player_profile.h"

namespace OrvikGames::Tamsic {

using std::chrono::seconds;

// The offset counts whole seconds, unlike the milliseconds of the chat messages: -3600 gives a
// moment one hour before now.
void ClanDisplayInfo::CalculateTimes(Instant now) {
  dedication_updated_at = now + seconds(dedication_updated_at_offset);
}

// Covers the nested display info too, so callers need not calculate it separately.
void Clan::CalculateTimes(Instant now) {
  updated_at = now + seconds(updated_at_offset);
  display_info.CalculateTimes(now);
}

NamePlateClan NamePlateClan::Of(const PlayerClan& player_clan) {
  // The values go by position, so their order must match what NamePlateClan expects. The archetype
  // of the player's clan is left out.
  return {player_clan.clan.name, player_clan.clan.power, player_clan.clan.is_owner};
}

// Copes with a profile that is only partly filled: a missing display name becomes an empty string,
// and without a season or a clan the plate keeps its initial trophy count or clan.
GetNamePlateResponse GetNamePlateResponse::Of(const PlayerProfile& profile) {
  // These four go by position as well; the trophy count and the clan are set below because their
  // sources are optional.
  GetNamePlateResponse plate = {profile.id, profile.display_name.value_or(""), profile.rank, profile.customisation};
  if (profile.season_save) plate.total_trophy_count = profile.season_save->total_trophy_count;
  if (profile.clan) plate.clan = NamePlateClan::Of(*profile.clan);
  return plate;
}

// Without an offset both moments stay empty, even if a duration is given. With an offset but no
// duration, banned_at is set and the deadline stays empty.
void ClanBan::CalculateTimes(Instant now) {
  // Cleared first, so that a repeated call leaves no moment from earlier values behind.
  banned_at = deadline = std::nullopt;
  if (!banned_at_offset) return;
  banned_at = now + seconds(*banned_at_offset);
  // The deadline counts from the start of the ban, not from now: an offset of -600 and a duration
  // of 3600 end the ban 3000 seconds from now. A duration of zero or less gives Instant::Least()
  // instead, which keeps it distinct from a missing duration.
  if (duration_seconds) deadline = *duration_seconds > 0 ? *banned_at + seconds(*duration_seconds) : Instant::Least();
}

void GetClanResponse::CalculateTimes(Instant now) {
  // Checked before anything is calculated, so on a throw the ban's times are untouched too. The
  // ban, in contrast, may be missing.
  if (!clan) throw std::invalid_argument("The answer holds no clan.");
  if (ban) ban->CalculateTimes(now);
  clan->CalculateTimes(now);
}

// The bans share one moment, so their deadlines can be compared with each other.
void ListBansResponse::CalculateTimes(Instant now) {
  for (ClanBan& ban : bans) ban.CalculateTimes(now);
}

void ClanPermissions::Describe(Fields<ClanPermissions>& fields) {
  using Self = ClanPermissions;
  fields("minInvitePower", &Self::min_invite_power)("minDismissPower", &Self::min_dismiss_power);
  fields("minNoticePower", &Self::min_notice_power)("minPromotePower", &Self::min_promote_power);
  fields("minBanPower", &Self::min_ban_power)("minUpdateInfoPower", &Self::min_update_info_power);
  fields("minRequestsPower", &Self::min_requests_power);
}

void ClanArchetype::Describe(Fields<ClanArchetype>& fields) {
  using Self = ClanArchetype;
  fields("archetypeId", &Self::archetype_id)("permissions", &Self::permissions);
  fields("recommendedTarget", &Self::recommended_target)("recommendedOffset", &Self::recommended_offset);
  fields("maxMembers", &Self::max_members);
}

void ClanDisplayInfo::Describe(Fields<ClanDisplayInfo>& fields) {
  using Self = ClanDisplayInfo;
  // Both the offset and the moment made from it have keys, the latter at the end of the list. The
  // moment is correct only once CalculateTimes has run on fresh offsets.
  fields("description", &Self::description)("dedicationUpdatedAtOffset", &Self::dedication_updated_at_offset);
  fields("region", &Self::region, {.null_if_empty = true})("minRank", &Self::min_rank)("icon", &Self::icon);
  fields("dedication", &Self::dedication, {.null_if_empty = true})("dedicationUpdatedAt", &Self::dedication_updated_at);
}

void Clan::Describe(Fields<Clan>& fields) {
  // The ids, the language and the owner carry null_if_empty, while the name does not. ClanWidget
  // has the keys "clanId" and "owner" without the option, so the two records are not
  // interchangeable.
  fields("clanId", &Clan::clan_id, {.null_if_empty = true})("shareId", &Clan::share_id, {.null_if_empty = true});
  fields("updatedAtOffset", &Clan::updated_at_offset)("archetypeId", &Clan::archetype_id, {.null_if_empty = true});
  fields("name", &Clan::name)("displayInfo", &Clan::display_info)("type", &Clan::type);
  fields("language", &Clan::language, {.null_if_empty = true})("owner", &Clan::owner, {.null_if_empty = true});
  fields("numMembers", &Clan::num_members)("maxMembers", &Clan::max_members)("updatedAt", &Clan::updated_at);
}

void ClanWidget::Describe(Fields<ClanWidget>& fields) {
  using Self = ClanWidget;
  fields("clanId", &Self::clan_id)("name", &Self::name)("numMembers", &Self::num_members);
  fields("maxMembers", &Self::max_members)("owner", &Self::owner)("power", &Self::power)("isOwner", &Self::is_owner);
  // This offset has no calculated moment with a key beside it, unlike those of Clan and ClanBan.
  fields("icon", &Self::icon)("joinedAtOffset", &Self::joined_at_offset);
}

void PlayerClan::Describe(Fields<PlayerClan>& fields) {
  fields("archetype", &PlayerClan::archetype)("clan", &PlayerClan::clan);
}

void NamePlateClan::Describe(Fields<NamePlateClan>& fields) {
  using Self = NamePlateClan;
  fields("name", &Self::name)("power", &Self::power)("isOwner", &Self::is_owner);
}

void GetNamePlateResponse::Describe(Fields<GetNamePlateResponse>& fields) {
  using Self = GetNamePlateResponse;
  fields("id", &Self::id)("displayName", &Self::display_name)("rank", &Self::rank);
  fields("customisation", &Self::customisation)("totalTrophyCount", &Self::total_trophy_count)("clan", &Self::clan);
}

void ClanDedication::Describe(Fields<ClanDedication>& fields) {
  using Self = ClanDedication;
  fields("id", &Self::id)("assetId", &Self::asset_id)("title", &Self::title);
}

void ClanBan::Describe(Fields<ClanBan>& fields) {
  using Self = ClanBan;
  fields("memberId", &Self::member_id)("displayName", &Self::display_name, {.null_if_empty = true});
  fields("bannedAtOffset", &Self::banned_at_offset)("durationSeconds", &Self::duration_seconds);
  // The last two are the results of CalculateTimes, described next to the raw offset and duration
  // they come from.
  fields("reason", &Self::reason)("bannedAt", &Self::banned_at)("deadline", &Self::deadline);
}

void SearchAfter::Describe(Fields<SearchAfter>& fields) {
  using Self = SearchAfter;
  // Score, update time and id together mark a place in a list of clans. The two search requests
  // take such a mark under "searchAfter", and ListClanResponse has the same key beside its clan.
  fields("searchScore", &Self::search_score)("updatedAt", &Self::updated_at)("id", &Self::id);
}

void CreateClanRequest::Describe(Fields<CreateClanRequest>& fields) {
  fields("clan", &CreateClanRequest::clan);
}

void CreateClanResponse::Describe(Fields<CreateClanResponse>& fields) {
  fields("clanId", &CreateClanResponse::clan_id)("shareId", &CreateClanResponse::share_id);
}

void UpdateClanRequest::Describe(Fields<UpdateClanRequest>& fields) {
  fields("clan", &UpdateClanRequest::clan);
}

void GetClanResponse::Describe(Fields<GetClanResponse>& fields) {
  using Self = GetClanResponse;
  fields("members", &Self::members)("clan", &Self::clan)("ban", &Self::ban);
}

void RecommendedClansRequest::Describe(Fields<RecommendedClansRequest>& fields) {
  using Self = RecommendedClansRequest;
  fields("archetypeId", &Self::archetype_id)("searchAfter", &Self::search_after)("limit", &Self::limit);
}

void SearchForClansRequest::Describe(Fields<SearchForClansRequest>& fields) {
  using Self = SearchForClansRequest;
  // The same keys as in RecommendedClansRequest, with the query added; a change to paging concerns
  // both.
  fields("archetypeId", &Self::archetype_id)("searchAfter", &Self::search_after)("limit", &Self::limit);
  fields("query", &Self::query);
}

void ListClanResponse::Describe(Fields<ListClanResponse>& fields) {
  // Easily confused with ListClansResponse: this one pairs a single "clan" with its search mark,
  // while the other has "clans".
  fields("searchAfter", &ListClanResponse::search_after)("clan", &ListClanResponse::clan);
}

void ListClansResponse::Describe(Fields<ListClansResponse>& fields) {
  fields("clans", &ListClansResponse::clans);
}

void PromoteMemberRequest::Describe(Fields<PromoteMemberRequest>& fields) {
  fields("memberId", &PromoteMemberRequest::member_id)("power", &PromoteMemberRequest::power);
}

void CreateBanRequest::Describe(Fields<CreateBanRequest>& fields) {
  // The ban goes under one nested key, whereas PromoteMemberRequest has its values at the top
  // level.
  fields("ban", &CreateBanRequest::ban);
}

void ListBansRequest::Describe(Fields<ListBansRequest>& fields) {
  fields("memberId", &ListBansRequest::member_id)("limit", &ListBansRequest::limit);
}

void ListBansResponse::Describe(Fields<ListBansResponse>& fields) {
  fields("bans", &ListBansResponse::bans);
}

void JoinClanRequest::Describe(Fields<JoinClanRequest>& fields) {
  fields("type", &JoinClanRequest::type);
}

void JoinClanResponse::Describe(Fields<JoinClanResponse>& fields) {
  fields("didJoin", &JoinClanResponse::did_join);
}

void ClanIconsResponse::Describe(Fields<ClanIconsResponse>& fields) {
  fields("icons", &ClanIconsResponse::icons);
}

void ClanDedicationsResponse::Describe(Fields<ClanDedicationsResponse>& fields) {
  fields("dedications", &ClanDedicationsResponse::dedications);
}

}  // namespace OrvikGames::Tamsic
