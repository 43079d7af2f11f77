/*
 * Lets players found, edit, find, join and leave clans, and lets those with enough power invite,
 * promote and ban. Rules for one's own clan go through MyClan, which checks membership and power,
 * while NamedClan finds the clan that a path names. Founding and editing share Edit, which changes
 * nothing until ProblemsWith has no complaint. Changes of membership and role are left to Admit,
 * Leave, Banish and ChangeRole, which also write the lines and notes that tell of them.
 */
#include <algorithm>

#include "engine/text/letter_case.h"
#include "engine/text/split.h"
#include "server/world/cards.h"
#include "server/world/notices.h"

#include "clans.h"
#include "loot.h"
#include "profile.h"
#include "routes.h"

namespace OrvikGames::Tamsic::Server {
namespace {

const ClanPermissions& Least() {
  return World::ClanRules().permissions;
}

ClanHall& NamedClan(const Call& call) {
  return Found(call.state.clans.Find(call.ids[0]), "clan_not_found");
}

// Fields, with the reasons as keys of the client's texts.
Json::List ProblemsWith(const Call& call, const ClanHall& hall, const Clan& wanted) {
  // The client receives these numbers as the type of a problem, so they must keep their values.
  enum Input { Name = 1, Description = 2, Icon = 4, MinRank = 8, Type = 16, Dedication = 128 };
  Json::List problems;
  const auto check = [&](bool is_sound, Input input, const char* reason) {
    if (!is_sound) problems.push_back(Json::Object{{"type", static_cast<int>(input)}, {"reason", reason}});
  };
  const ClanSettings& limits = World::Cards().consts.clan_settings;
  const ClanDisplayInfo& info = wanted.display_info;
  const std::string_view name = Trim(wanted.name);
  // The clan itself is left out, or it could not be edited without a new name. Stored names are
  // trimmed by Edit and case is ignored, so "Red Fox" and " red fox " clash.
  const bool is_taken = std::ranges::any_of(call.state.clans, [&](const auto& entry) {
    return &entry.GetValue() != &hall && EqualsInAnyCase(entry.GetValue().clan.name, name);
  });
  // Every check adds its own problem rather than ending the search, so the client learns of
  // several at once.
  check(!name.empty(), Name, "CLANS_FORM_NAME_MISSING");
  check(LengthOf(name) <= limits.name_length, Name, "CLANS_FORM_NAME_LONG");
  check(!is_taken, Name, "CLANS_FORM_NAME_TAKEN");
  check(LengthOf(info.description) <= limits.description_length, Description, "CLANS_FORM_DESCRIPTION_LONG");
  check(std::ranges::count(World::ClanIcons().icons, info.icon) > 0, Icon, "CLANS_FORM_ICON_MISSING");
  // With 20 ranks, -1 to 19 are accepted.
  check(info.min_rank >= -1 && info.min_rank < std::ssize(World::Cards().ranks), MinRank,
        "CLANS_FORM_MIN_RANK_UNKNOWN");
  check(wanted.type >= ClanType::Public && wanted.type <= ClanType::Private, Type, "CLANS_FORM_TYPE_MISSING");
  // An unchanged dedication is not checked, so other edits pass while the term still runs.
  if (info.dedication != hall.clan.display_info.dedication) {
    check(info.dedication.empty() || With(World::ClanDedications().dedications, &ClanDedication::id, info.dedication),
          Dedication, "CLANS_FORM_DEDICATION_UNKNOWN");
    // A clan without a dedication date may choose at once. Otherwise a whole term must have
    // passed, and the very moment of its end is enough.
    check(!hall.dedicated_at || *hall.dedicated_at + World::dedication_term <= call.now, Dedication,
          "CLANS_FORM_DEDICATION_EARLY");
  }
  return problems;
}

// Takes over what the players may choose.
void Edit(const Call& call, ClanHall& hall, const Clan& wanted) {
  const Json::List problems = ProblemsWith(call, hall, wanted);
  if (!problems.empty()) throw Refusal{"clan_input_invalid", problems};

  const ClanDisplayInfo& info = wanted.display_info;
  // Must come before display_info is replaced, as the comparison needs the old dedication. The
  // date starts the wait for the next change.
  if (info.dedication != hall.clan.display_info.dedication) hall.dedicated_at = call.now;
  hall.clan.name = Trim(wanted.name);
  // Fields not named here fall back to their defaults, so other values from the client are not
  // kept; PageOf works out what a page shows besides.
  hall.clan.display_info = {.description = info.description,
                            .region = info.region,
                            .min_rank = info.min_rank,
                            .icon = info.icon,
                            .dedication = info.dedication};
  hall.clan.type = wanted.type;
  hall.clan.language = wanted.language;
  hall.updated_at = call.now;
}

CreateClanResponse CreateClan(Call& call, const CreateClanRequest& request) {
  const ClanSettings& settings = World::Cards().consts.clan_settings;
  Require(call.Me().profile.rank >= settings.unlock_rank, "rank_too_low");
  const std::string id = call.state.NewId();
  // The share id is a C and the clan's id without its first four characters: "abcd1234" becomes
  // "C1234".
  const CreateClanResponse response = {id, "C" + id.substr(4)};
  // The clan is put into the state first, because Edit compares the wishes with an existing hall
  // and Admit later looks it up by its id.
  Edit(call, call.state.clans[id] = {{response.clan_id, response.share_id}}, request.clan);
  // The price is taken after Edit has accepted the input, so a bad name costs nothing.
  Pay(call.Me(), *settings.create_price, "clan");
  // The clan has no members yet, which makes the caller its owner. Admit also takes him out of his
  // former clan.
  Admit(call, id, call.Me());
  return response;
}

void UpdateClan(Call& call, const UpdateClanRequest& request) {
  Edit(call, MyClan(call, Least().min_update_info_power), request.clan);
}

GetClanResponse GetClan(Call& call) {
  return PageOf(call, NamedClan(call));
}

template <class Request, class Accepts>
ListClansResponse ClansThat(const Call& call, const Request& request, Accepts accepts) {
  // Collects every clan that is accepted, in the order of the state, and only then cuts out the
  // page that follows the last id the client has seen.
  std::vector<ListClanResponse> found;
  for (const auto& [id, hall] : call.state.clans) {
    if (accepts(hall.clan)) found.push_back({{.id = id}, WidgetOf(call, id)});
  }
  const auto id_of = [](const ListClanResponse& entry) { return entry.clan.clan_id; };
  return {PageAfter(found, id_of, request.search_after ? request.search_after->id : "", request.limit)};
}

ListClansResponse RecommendClans(Call& call, const RecommendedClansRequest& request) {
  return ClansThat(call, request, [&](const Clan& clan) {
    // Leaves out the clans that would turn the caller away as private, too high in rank, full or
    // closed to him by a ban.
    return clan.type != ClanType::Private && clan.display_info.min_rank <= call.Me().profile.rank &&
           HasRoom(call, clan.clan_id) && !BanOf(call, *call.state.clans.Find(clan.clan_id), call.player_id);
  });
}

ListClansResponse SearchClans(Call& call, const SearchForClansRequest& request) {
  const std::string_view query = Trim(request.query);
  return ClansThat(call, request, [&](const Clan& clan) {
    // A search for an empty query yields an empty range, which counts as false, so this case is
    // tested apart and matches every clan. Otherwise "fox" finds "Red Foxes", whereas a share id
    // must match as a whole.
    const bool is_in_name = query.empty() || std::ranges::search(clan.name, query, {}, &ToLowerCase, &ToLowerCase);
    return is_in_name || EqualsInAnyCase(clan.share_id, query);
  });
}

JoinClanResponse JoinClan(Call& call) {
  ClanHall& hall = NamedClan(call);
  Player& me = call.Me();
  Require(hall.clan.type != ClanType::Private, "invitation_required");
  // The higher of the two ranks counts: if clans unlock at rank 5, a clan that asks for 3 still
  // needs 5.
  Require(me.profile.rank >= std::max(hall.clan.display_info.min_rank, World::Cards().consts.clan_settings.unlock_rank),
          "rank_too_low");
  // A public clan admits at once and answers true. The remaining type gets a request in its inbox,
  // and the answer is false.
  if (hall.clan.type == ClanType::Public) {
    Admit(call, hall.clan.clan_id, me);
    return {true};
  }
  // Admit makes these checks for public clans; here they keep out requests that could not be
  // granted as things stand.
  RequireWelcome(call, hall, me);
  Require(!IsBoundToLead(call, me), "owner_cannot_leave");
  const auto is_mine = [&](const Note& note) { return note.IsRequestOf(me.id); };
  // One open request for each player and clan.
  Require(std::ranges::none_of(hall.inbox, is_mine), "duplicate_detected");
  Notify(call, hall.inbox, {.type = NotificationMetadataType::ClanRequest, .by = me.id});
  return {false};
}

void LeaveClan(Call& call) {
  Leave(call, call.Me());
}

void InviteMember(Call& call) {
  const ClanHall& hall = MyClan(call, Least().min_invite_power);
  Player& guest = call.PlayerWith(call.ids[0]);
  RequireWelcome(call, hall, guest);
  // An invitation to this clan counts whoever sent it; those to other clans do not matter.
  const auto is_ours = [&](const Note& note) { return note.InvitesTo(hall.clan.clan_id); };
  Require(std::ranges::none_of(guest.inbox, is_ours), "duplicate_detected");
  Notify(call, guest.inbox,
         {.type = NotificationMetadataType::ClanInvite, .by = call.player_id, .clan_id = hall.clan.clan_id});
}

// A member of the caller's clan whose role is the lesser.
Player& Subordinate(const Call& call, std::string_view id, ClanPower least) {
  Player& member = call.PlayerWith(id);
  Require(member.IsIn(MyClan(call, least).clan.clan_id), "member_not_found");
  // Strictly less, so equals cannot act on each other, nor anybody on himself.
  Require(member.membership->power < call.Me().membership->power, "insufficient_power");
  return member;
}

// An owner may also hand over the clan.
void PromoteMember(Call& call, const PromoteMemberRequest& request) {
  Player& member = Subordinate(call, request.member_id, Least().min_promote_power);
  // A reference, so that the assignment below changes the caller's own role.
  ClanPower& own = call.Me().membership->power;
  const bool hands_over = own == ClanPower::Owner && request.power == own;
  // Apart from a handover, the new role must be below the caller's own. It may be lower than the
  // member's present one, so this rule also demotes.
  Require(hands_over || (request.power >= ClanPower::Member && request.power < own), "insufficient_power");
  // The owner steps down before the member rises, so the clan does not have two owners when
  // ChangeRole announces it.
  if (hands_over) own = ClanPower::Coowner;
  // Asking for the role a member already has succeeds without a line in the chat.
  if (request.power != member.membership->power) ChangeRole(call, call.Me(), member, request.power);
}

void CreateBan(Call& call, const CreateBanRequest& request) {
  // A duration of 0 or less removes the member without banning him; see Banish.
  Banish(call, call.Me(), Subordinate(call, request.ban.member_id, Least().min_ban_power),
         request.ban.duration_seconds);
}

void DeleteBan(Call& call) {
  // An id without a ban changes nothing and is no error.
  std::erase_if(MyClan(call, Least().min_ban_power).bans, [&](const Ban& ban) { return ban.member_id == call.ids[0]; });
}

// Also those that have ended.
ListBansResponse ListBans(Call& call, const ListBansRequest& request) {
  ListBansResponse response;
  // The member's id can mark the place in the list because Banish keeps one ban for each member.
  for (const Ban& ban : PageAfter(MyClan(call).bans, &Ban::member_id, request.member_id, request.limit))
    response.bans.push_back(EntryOf(call, ban));
  return response;
}

}  // namespace

void AddClanRules(Routes& routes) {
  routes.Add("GET /casual-clans/v2/icons", &World::ClanIcons);
  routes.Add("GET /casual-clans/v2/dedications", &World::ClanDedications);
  routes.Add("POST /casual-clans/v2/create-clan", &CreateClan);
  routes.Add("POST /casual-clans/v2/update-clan", &UpdateClan);
  routes.Add("GET /casual-clans/v2/clan/*", &GetClan);
  routes.Add("POST /casual-clans/v2/recommended-clans", &RecommendClans);
  routes.Add("POST /casual-clans/v2/search-for-clan", &SearchClans);
  // The open segment is a clan's id here, but a player's id for invite-member and delete-ban.
  routes.Add("POST /casual-clans/v2/*/join", &JoinClan);
  routes.Add("POST /casual-clans/v2/leave-clan", &LeaveClan);
  routes.Add("POST /casual-clans/v2/*/invite-member", &InviteMember);
  routes.Add("POST /casual-clans/v2/promote-member", &PromoteMember);
  routes.Add("POST /casual-clans/v2/create-ban", &CreateBan);
  routes.Add("DELETE /casual-clans/v2/*/delete-ban", &DeleteBan);
  routes.Add("POST /casual-clans/v2/list-bans", &ListBans);
}

}  // namespace OrvikGames::Tamsic::Server
