/*
 * Holds what the rules share about clans: finding the caller's clan, turning stored halls, lines,
 * notes and bans into records for the client, and changing who belongs. Membership is stored with
 * the player, so members are counted and the owner found by asking the state each time. Admit,
 * Leave, Banish and ChangeRole change it and report it to the chat through Say, while Notify fills
 * the inboxes. Moments are stored as such and become offsets from now when a record is made.
 */
#include "clans.h"

#include <algorithm>

#include "engine/text/guid.h"
#include "server/world/notices.h"

#include "profile.h"

namespace OrvikGames::Tamsic::Server {
namespace {

std::string OwnerOf(const std::vector<const Player*>& members) {
  // The list holds pointers, so With returns a pointer to one of them, hence the double step
  // below.
  const auto* const owner = With(
      members, [](const Player* member) { return member->membership->power; }, ClanPower::Owner);
  return owner ? (*owner)->id : "";
}

// The keys depend on the type: a request has the member alone, a report has its sender and the
// message, and the others have their sender and the clan.
Json MetadataOf(const Call& call, const Note& note) {
  Json metadata = Json::Object{{"type", ToJson(note.type)}};
  metadata[note.type == NotificationMetadataType::ClanRequest ? "member" : "by"] = ToJson(NamePlateOf(call, note.by));
  if (note.type == NotificationMetadataType::ReportMessage) {
    // Deleted lines are only marked and stay in the chat, so a report can still show one. The
    // search covers the caller's own clan.
    const ChatLine& line = Found(With(MyClan(call).chat, &ChatLine::id, note.message_id), "message_not_found");
    metadata["message"] = ToJson(MessageOf(call, line));
  } else if (note.type != NotificationMetadataType::ClanRequest) {
    metadata["clan"] = ToJson(WidgetOf(call, note.clan_id));
  }
  // Made from the note itself rather than from the clan's list, so it can still be shown when the
  // ban is lifted. The reader of the note is the one banned.
  if (note.type == NotificationMetadataType::ClanBan)
    metadata["ban"] = ToJson(EntryOf(call, {call.player_id, note.at, note.duration}));
  return metadata;
}

}  // namespace

// Refuses a caller without a clan, then one with less power than asked for, then a clan that the
// state does not have. The hall may be changed although the call is const, as the call merely
// refers to the state.
ClanHall& MyClan(const Call& call, ClanPower least) {
  const Membership& membership = Found(call.Me().membership, "player_not_in_clan");
  if (membership.power < least) throw Refusal{"insufficient_power", {}, 403};
  return Found(call.state.clans.Find(membership.clan_id), "clan_not_found");
}

bool IsOfficer(const Player& player) {
  return player.membership && player.membership->power >= World::ClanRules().permissions.min_requests_power;
}

bool IsThere(const Call& call, const Player& player) {
  // Heard 29 seconds ago, a player is there; after exactly 30 he is not, nor is one who was not
  // heard at all.
  constexpr Duration longest_silence = 30s;
  const auto heard = call.surroundings.heard_of.find(player.id);
  return heard != call.surroundings.heard_of.end() && call.now < heard->second + longest_silence;
}

std::vector<Note>* InboxOf(const Call& call, NotificationInboxType type) {
  if (type == NotificationInboxType::Player) return &call.Me().inbox;
  // Null tells the caller that this player may not see the clan's inbox.
  return IsOfficer(call.Me()) ? &MyClan(call).inbox : nullptr;
}

ClanWidget WidgetOf(const Call& call, const std::string& clan_id, const Player* member) {
  const ClanHall* const hall = call.state.clans.Find(clan_id);
  // No refusal, because an invitation may outlive its clan; the widget then has the id alone.
  if (!hall) return {clan_id};
  const std::vector<const Player*> members = call.state.MembersOf(clan_id);
  ClanWidget widget = {.clan_id = clan_id,
                       .name = hall->clan.name,
                       .num_members = static_cast<int>(members.size()),
                       .max_members = World::ClanRules().max_members,
                       .owner = OwnerOf(members),
                       .icon = hall->clan.display_info.icon};
  // A member given here must have a membership, for it is read without a check.
  if (member) {
    widget.power = member->membership->power;
    widget.is_owner = widget.power == ClanPower::Owner;
    widget.joined_at_offset = call.OffsetOf(member->membership->since);
  }
  return widget;
}

GetClanResponse PageOf(const Call& call, const ClanHall& hall) {
  // A copy, so that the counts and offsets below go to the page and not into the state.
  Clan clan = hall.clan;
  const ClanWidget widget = WidgetOf(call, clan.clan_id);
  clan.archetype_id = World::ClanRules().archetype_id;
  clan.owner = widget.owner;
  clan.num_members = widget.num_members;
  clan.max_members = widget.max_members;
  clan.updated_at_offset = call.OffsetOf(hall.updated_at);
  // Without a date the last change is put one whole term back, so the client sees the wait as
  // over, just as ProblemsWith does.
  clan.display_info.dedication_updated_at_offset =
      call.OffsetOf(hall.dedicated_at.value_or(call.now - World::dedication_term));

  GetClanResponse page = {.clan = clan, .ban = BanOf(call, hall, call.player_id)};
  for (const Player* member : call.state.MembersOf(clan.clan_id)) page.members.push_back(NamePlateOf(call, member->id));
  return page;
}

ClanBan EntryOf(const Call& call, const Ban& ban) {
  return {ban.member_id, DisplayNameOf(call.PlayerWith(ban.member_id)), call.OffsetOf(ban.at), ban.duration};
}

std::optional<ClanBan> BanOf(const Call& call, const ClanHall& hall, std::string_view player_id) {
  const Ban* const ban = With(hall.bans, &Ban::member_id, player_id);
  // A ban that has ended stays in the list but counts as none here.
  return ban && ban->Holds(call.now) ? std::optional(EntryOf(call, *ban)) : std::nullopt;
}

ClanMessage MessageOf(const Call& call, const ChatLine& line) {
  Json contents = line.contents;
  // Added to the copy at each reading, since the time left depends on now; the stored contents
  // stay free of it.
  if (line.open_until) contents["inviteDeadlineOffset"] = call.MillisecondsTo(*line.open_until);
  GetNamePlateResponse author = NamePlateOf(call, line.author);
  // His role is read as one in this clan, where he may not be any more.
  if (!call.PlayerWith(line.author).IsIn(MyClan(call).clan.clan_id)) author.clan.reset();
  ClanMessage message = {.message_id = line.id,
                         .contents = {std::move(author), line.client_id, line.author, false, ToText(contents)},
                         .created_at_offset = call.MillisecondsTo(line.at)};
  if (line.edited_at) message.updated_at_offset = call.MillisecondsTo(*line.edited_at);
  if (line.deleted_at) {
    message.deleted_at_offset = call.MillisecondsTo(*line.deleted_at);
    message.deleted_by = NamePlateOf(call, line.deleted_by);
  }
  return message;
}

Notification NotificationOf(const Call& call, const Note& note) {
  return {note.id, call.player_id, call.OffsetOf(note.at), MetadataOf(call, note), NameOf(note.type)};
}

ChatLine& Say(Call& call, ClanHall& hall, const std::string& author, Json contents) {
  // The client puts the lines in order by their times alone.
  const Instant at = hall.chat.empty() ? call.now : std::max(call.now, hall.chat.back().at + 1ms);
  // The reference points into a vector and holds until the next line is added.
  return hall.chat.emplace_back(ChatLine{call.state.NewId(), author, NewGuid(), std::move(contents), at});
}

std::string InviteToBattle(Call& call, ClanHall& hall, const std::string& author, Duration open_for) {
  // Said with empty contents at first, because they must carry the line's id, which Say hands out.
  ChatLine& line = Say(call, hall, author, {});
  line.contents = ToJson(PvPRequestMessageContents{.war_id = line.id});
  line.open_until = call.now + open_for;
  return line.id;
}

void DeleteLine(const Call& call, ChatLine& line, const std::string& by) {
  line.deleted_at = call.now;
  line.deleted_by = by;
}

void Notify(Call& call, std::vector<Note>& inbox, Note note) {
  // The id and the time are set here, whatever the caller has put there.
  note.id = call.state.NewId();
  note.at = call.now;
  inbox.push_back(std::move(note));
}

bool HasRoom(const Call& call, std::string_view clan_id) {
  // With a maximum of 50, a clan of 49 has room and one of 50 has none.
  return std::ssize(call.state.MembersOf(clan_id)) < World::ClanRules().max_members;
}

void Invite(Call& call, const std::string& clan_id, Player& guest) {
  // A full clan sends no invitation and raises no error. Otherwise the invitation comes in its
  // owner's name.
  if (!HasRoom(call, clan_id)) return;
  Notify(call, guest.inbox,
         {.type = NotificationMetadataType::ClanInvite, .by = WidgetOf(call, clan_id).owner, .clan_id = clan_id});
}

void RequireWelcome(const Call& call, const ClanHall& hall, const Player& player) {
  Require(!BanOf(call, hall, player.id), "player_banned");
  Require(!player.IsIn(hall.clan.clan_id), "player_already_in_clan");
  Require(HasRoom(call, hall.clan.clan_id), "clan_full");
}

// The id is taken as a copy, since notes and even a clan that may have held it are erased on the
// way.
void Admit(Call& call, std::string clan_id, Player& player) {
  // Checked before the old clan is left, so a player who is refused keeps his membership.
  RequireWelcome(call, Found(call.state.clans.Find(clan_id), "clan_not_found"), player);
  if (player.membership) Leave(call, player);
  // Asked before the membership is set, or the clan would not look empty to its founder.
  const bool is_founder = call.state.MembersOf(clan_id).empty();
  player.membership = {clan_id, is_founder ? ClanPower::Owner : ClanPower::Member, call.now};

  std::erase_if(player.inbox, [&](const Note& note) { return note.InvitesTo(clan_id); });
  // Requests to other clans are withdrawn too, now that the player has found a place.
  for (auto& [id, hall] : call.state.clans)
    std::erase_if(hall.inbox, [&](const Note& note) { return note.IsRequestOf(player.id); });
  ClanHall& hall = call.state.clans[clan_id];
  // A ban that still holds was refused above, so this clears away one that has ended.
  std::erase_if(hall.bans, [&](const Ban& ban) { return ban.member_id == player.id; });
  // A founder has nobody to read it.
  if (is_founder) return;
  Say(call, hall, player.id,
      ToJson(ClanJoinLeaveMessageContents{ClanMessageType::ClanJoined, NamePlateOf(call, player.id)}));
}

bool IsBoundToLead(const Call& call, const Player& player) {
  // An owner who is alone may go, and the clan then ends with him.
  return player.membership && player.membership->power == ClanPower::Owner &&
         call.state.MembersOf(player.membership->clan_id).size() > 1;
}

void Leave(Call& call, Player& player) {
  // A copy, since the clan's id is needed after LeaveClan has ended the membership.
  const Membership was = Found(player.membership, "player_not_in_clan");
  Require(!IsBoundToLead(call, player), "owner_cannot_leave");
  player.LeaveClan(call.now);
  // The last to leave takes the clan with him, chat and bans included, so there is nobody to tell.
  if (call.state.MembersOf(was.clan_id).empty()) return void(call.state.clans.Erase(was.clan_id));
  Say(call, call.state.clans[was.clan_id], player.id,
      ToJson(ClanJoinLeaveMessageContents{ClanMessageType::ClanLeft, NamePlateOf(call, player.id)}));
}

// Checks no powers; the caller must have done so. The two players must differ, because clan_id
// refers into the membership of the one who acts.
void Banish(Call& call, const Player& by, Player& member, std::optional<int> duration) {
  const std::string& clan_id = by.membership->clan_id;
  ClanHall& hall = call.state.clans[clan_id];
  // A duration of 0 or less is a kick, after which the member may come back. A missing duration is
  // a ban.
  const bool is_kick = duration && *duration <= 0;
  member.LeaveClan(call.now);
  // Removes an older ban first, so that a member has one entry at most.
  std::erase_if(hall.bans, [&](const Ban& ban) { return ban.member_id == member.id; });
  if (!is_kick) hall.bans.push_back({member.id, call.now, duration});
  const auto type = is_kick ? NotificationMetadataType::ClanKick : NotificationMetadataType::ClanBan;
  Notify(call, member.inbox, {.type = type, .by = by.id, .clan_id = clan_id, .duration = duration});
  Say(call, hall, by.id,
      ToJson(ClanBanMessageContents{.source_player = NamePlateOf(call, by.id),
                                    .banned_player = NamePlateOf(call, member.id),
                                    .duration = duration.value_or(0)}));
}

void ChangeRole(Call& call, const Player& by, Player& member, ClanPower power) {
  // The exchange sets the new role and keeps the old one, which the line in the chat reports.
  const ClanPower old_power = std::exchange(member.membership->power, power);
  Say(call, call.state.clans[member.membership->clan_id], by.id,
      ToJson(ClanRoleChangeMessageContents{.source_player = NamePlateOf(call, by.id),
                                           .target_player = NamePlateOf(call, member.id),
                                           .old_power = old_power,
                                           .new_power = power}));
}

}  // namespace OrvikGames::Tamsic::Server
