/*
 * Describes clans, their roles and bans, and the requests that create, find, join and run them. A
 * player's place in a clan comes as an optional power beside an is_owner flag, and the Power
 * methods join the two with the flag going first. Records with times hold offsets from the backend
 * next to the moments made from them, and the moments mean nothing before CalculateTimes has run.
 * Long lists come in pages, each request naming where its page begins.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "api/records/customisation.h"
#include "engine/records/record.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

// Declared without its header, since GetNamePlateResponse::Of takes it by reference and needs no
// complete type here.
struct PlayerProfile;

// The least role that may do each thing.
struct ClanPermissions {
  // Each role starts at Member, so a permission that is left unset asks for nothing more than
  // that.
  ClanPower min_invite_power = ClanPower::Member, min_dismiss_power = ClanPower::Member;
  ClanPower min_notice_power = ClanPower::Member, min_promote_power = ClanPower::Member;
  ClanPower min_ban_power = ClanPower::Member, min_update_info_power = ClanPower::Member;
  ClanPower min_requests_power = ClanPower::Member;

  static void Describe(Fields<ClanPermissions>& fields);
};

struct ClanArchetype {
  std::string archetype_id;
  ClanPermissions permissions;
  int recommended_target = 0, recommended_offset = 0, max_members = 0;

  static void Describe(Fields<ClanArchetype>& fields);
};

struct ClanDisplayInfo {
  std::string description;
  int dedication_updated_at_offset = 0;
  std::string region;
  int min_rank = 0;
  std::string icon, dedication;
  Instant dedication_updated_at;

  static void Describe(Fields<ClanDisplayInfo>& fields);

  void CalculateTimes(Instant now);
};

struct Clan {
  std::string clan_id, share_id;
  int updated_at_offset = 0;
  std::string archetype_id, name;
  ClanDisplayInfo display_info;
  ClanType type = ClanType::Invalid;
  std::string language, owner;
  int num_members = 0, max_members = 0;
  Instant updated_at;

  static void Describe(Fields<Clan>& fields);

  // There are two offsets to turn into moments: updated_at_offset here and the one for the
  // dedication in display_info.
  void CalculateTimes(Instant now);
};

// A clan in short, with the place that one player has in it.
struct ClanWidget {
  std::string clan_id, name;
  int num_members = 0, max_members = 0;
  std::string owner;
  std::optional<ClanPower> power;
  bool is_owner = false;
  std::string icon;
  std::int64_t joined_at_offset = 0;

  static void Describe(Fields<ClanWidget>& fields);

  // Ownership outranks the stored power: an owner whose power says Member is still Owner. With
  // neither flag nor power the answer is Member.
  ClanPower Power() const { return is_owner ? ClanPower::Owner : power.value_or(ClanPower::Member); }
  // The moment is not stored, so `now` has to be when the widget was fetched. An offset of -3600
  // gives one hour before that; passing a `now` ten minutes later moves the result by ten minutes
  // too.
  Instant JoinedAtTime(Instant now) const { return now + std::chrono::seconds(joined_at_offset); }
};

struct PlayerClan {
  ClanArchetype archetype;
  ClanWidget clan;

  static void Describe(Fields<PlayerClan>& fields);
};

struct NamePlateClan {
  std::string name;
  std::optional<ClanPower> power;
  bool is_owner = false;

  static void Describe(Fields<NamePlateClan>& fields);

  static NamePlateClan Of(const PlayerClan& player_clan);
  // Unlike ClanWidget::Power, a missing power stays missing here and does not turn into Member.
  std::optional<ClanPower> Power() const { return is_owner ? ClanPower::Owner : power; }
};

// A player, as others see them.
struct GetNamePlateResponse {
  std::string id, display_name;
  int rank = 0;
  std::optional<PlayerCustomisations> customisation;
  // Empty means that the count is not known, which differs from 0 trophies.
  std::optional<int> total_trophy_count;
  std::optional<NamePlateClan> clan;

  static void Describe(Fields<GetNamePlateResponse>& fields);

  static GetNamePlateResponse Of(const PlayerProfile& profile);
};

struct ClanDedication {
  std::string id, asset_id, title;

  static void Describe(Fields<ClanDedication>& fields);
};

struct ClanBan {
  std::string member_id, display_name;
  // Without a duration there is nothing to derive a deadline from.
  std::optional<int> banned_at_offset, duration_seconds;
  std::string reason;
  std::optional<Instant> banned_at, deadline;

  static void Describe(Fields<ClanBan>& fields);

  // Has to run before IsValid, which takes a missing deadline for a ban without end, so even a ban
  // that is long over would count. At the very moment of the deadline the ban still holds.
  void CalculateTimes(Instant now);
  // A ban without a deadline never ends.
  bool IsValid(Instant now) const { return !deadline || *deadline >= now; }
};

// Where the next page of a list of clans begins.
struct SearchAfter {
  float search_score = 0;
  // Stays a plain number instead of an Instant, so it can go back to the backend just as it came.
  std::int64_t updated_at = 0;
  std::string id;

  static void Describe(Fields<SearchAfter>& fields);
};

struct CreateClanRequest {
  Clan clan;

  static void Describe(Fields<CreateClanRequest>& fields);
};

struct CreateClanResponse {
  std::string clan_id, share_id;

  static void Describe(Fields<CreateClanResponse>& fields);
};

// Carries a whole Clan and not a list of changes, so fill it from the current one.
struct UpdateClanRequest {
  Clan clan;

  static void Describe(Fields<UpdateClanRequest>& fields);
};

// The clan is optional although CalculateTimes throws without it, so test it before that call.
struct GetClanResponse {
  std::vector<GetNamePlateResponse> members;
  std::optional<Clan> clan;
  std::optional<ClanBan> ban;  // of the player who asks

  static void Describe(Fields<GetClanResponse>& fields);

  // Throws std::invalid_argument without a clan.
  void CalculateTimes(Instant now);
};

struct RecommendedClansRequest {
  std::string archetype_id;
  // Empty for the first page.
  std::optional<SearchAfter> search_after;
  int limit = 0;

  static void Describe(Fields<RecommendedClansRequest>& fields);
};

struct SearchForClansRequest {
  std::string archetype_id;
  std::optional<SearchAfter> search_after;
  int limit = 0;
  std::string query;

  static void Describe(Fields<SearchForClansRequest>& fields);
};

// Each clan brings its own search_after, so the one of the last clan in a page leads to the next
// page.
struct ListClanResponse {
  SearchAfter search_after;
  ClanWidget clan;

  static void Describe(Fields<ListClanResponse>& fields);
};

struct ListClansResponse {
  std::vector<ListClanResponse> clans;

  static void Describe(Fields<ListClansResponse>& fields);
};

struct PromoteMemberRequest {
  std::string member_id;
  // Starts as Member, so the new role has to be set.
  ClanPower power = ClanPower::Member;

  static void Describe(Fields<PromoteMemberRequest>& fields);
};

struct CreateBanRequest {
  ClanBan ban;

  static void Describe(Fields<CreateBanRequest>& fields);
};

struct ListBansRequest {
  std::string member_id;  // the last of the page before
  int limit = 0;

  static void Describe(Fields<ListBansRequest>& fields);
};

struct ListBansResponse {
  std::vector<ClanBan> bans;

  static void Describe(Fields<ListBansResponse>& fields);

  void CalculateTimes(Instant now);
};

struct JoinClanRequest {
  ClanType type = ClanType::Invalid;

  static void Describe(Fields<JoinClanRequest>& fields);
};

struct JoinClanResponse {
  // An answer can come without the player being in the clan, so read this before treating him as a
  // member.
  bool did_join = false;

  static void Describe(Fields<JoinClanResponse>& fields);
};

struct ClanIconsResponse {
  std::vector<std::string> icons;

  static void Describe(Fields<ClanIconsResponse>& fields);
};

struct ClanDedicationsResponse {
  std::vector<ClanDedication> dedications;

  static void Describe(Fields<ClanDedicationsResponse>& fields);
};

}  // namespace OrvikGames::Tamsic
