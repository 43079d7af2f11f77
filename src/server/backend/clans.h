#pragma once

#include "api/records/notifications.h"

#include "call.h"

// What the rules of clans, their chat and the inboxes share.
namespace OrvikGames::Tamsic::Server {

// Refuses a player who is in none, or whose role is less than this.
ClanHall& MyClan(const Call& call, ClanPower least = ClanPower::Member);
// Whether the player looks after the clan's inbox and its chat.
bool IsOfficer(const Player& player);
// Whoever has the menu open is heard of all the time.
bool IsThere(const Call& call, const Player& player);
// Null for that of the clan, unless the player is an officer.
std::vector<Note>* InboxOf(const Call& call, NotificationInboxType type);

// Without a name if the clan is no more.
ClanWidget WidgetOf(const Call& call, const std::string& clan_id, const Player* member = nullptr);
GetClanResponse PageOf(const Call& call, const ClanHall& hall);
ClanBan EntryOf(const Call& call, const Ban& ban);
// None if it is over.
std::optional<ClanBan> BanOf(const Call& call, const ClanHall& hall, std::string_view player_id);
ClanMessage MessageOf(const Call& call, const ChatLine& line);
Notification NotificationOf(const Call& call, const Note& note);

ChatLine& Say(Call& call, ClanHall& hall, const std::string& author, Json contents);
// Returns the id of the line, which is also that of the battle.
std::string InviteToBattle(Call& call, ClanHall& hall, const std::string& author, Duration open_for);
void DeleteLine(const Call& call, ChatLine& line, const std::string& by);
// Gives it its id and its time.
void Notify(Call& call, std::vector<Note>& inbox, Note note);

bool HasRoom(const Call& call, std::string_view clan_id);
// In the name of its owner, and only while there is room. Whether the player wants to come is not asked.
void Invite(Call& call, const std::string& clan_id, Player& guest);
// Refuses a player who is banned or in it already, or for whom there is no room.
void RequireWelcome(const Call& call, const ClanHall& hall, const Player& player);
// The player leaves any other clan for it, and asks to join no other any more. The former one goes with its last
// member, and the others may move when it does.
void Admit(Call& call, std::string clan_id, Player& player);
// An owner can only be the last to go.
bool IsBoundToLead(const Call& call, const Player& player);
void Leave(Call& call, Player& player);
// For so many seconds, or without any for ever. With 0 the member is only sent away.
void Banish(Call& call, const Player& by, Player& member, std::optional<int> duration);
void ChangeRole(Call& call, const Player& by, Player& member, ClanPower power);

// Up to `limit` entries after the one with this id, or from the start for none. An id that is gone ends the list.
template <class Entry, class Id>
std::vector<Entry> PageAfter(const std::vector<Entry>& list, Id id_of, const std::string& id, int limit) {
  auto first = id.empty() ? list.begin() : std::ranges::find(list, id, id_of);
  if (!id.empty() && first != list.end()) ++first;
  return {first, std::ranges::next(first, std::max(limit, 0), list.end())};
}

}  // namespace OrvikGames::Tamsic::Server
