/*
 * Lets players list the notes in their own inbox or their clan's, dismiss them, or act on them.
 * NamedInbox turns the first id of the path into an inbox, and both List and Take go through it.
 * Dismissing and processing share Take, so a note leaves the inbox before anything is done with
 * it.
 */
#include "clans.h"
#include "routes.h"

namespace OrvikGames::Tamsic::Server {
namespace {

// Null for the inbox of a clan that the player may not look into.
std::vector<Note>* NamedInbox(const Call& call) {
  using enum NotificationInboxType;
  if (call.ids[0] == ToEnumMemberString(Player)) return InboxOf(call, Player);
  Require(call.ids[0] == ToEnumMemberString(Clan), "inbox_not_found");
  Require(call.Me().membership.has_value(), "player_not_in_clan");
  return InboxOf(call, Clan);
}

ListNotificationsResponse List(Call& call) {
  const std::vector<Note>* const inbox = NamedInbox(call);
  // An inbox that the player may not look into appears empty here, whereas Take refuses the call.
  if (!inbox) return {};
  ListNotificationsResponse response;
  for (const Note& note :
       PageAfter(*inbox, &Note::id, call.Query("notificationId"), FromJsonText<int>(call.Query("limit")))) {
    response.notifications.push_back(NotificationOf(call, note));
  }
  return response;
}

Note Take(Call& call) {
  std::vector<Note>& inbox = Found(NamedInbox(call), "notification_not_found");
  // Copied, because the callers still need the note once it has been erased from the inbox.
  const Note note = Found(With(inbox, &Note::id, call.ids[1]), "notification_not_found");
  std::erase(inbox, note);
  return note;
}

void DismissNotification(Call& call) {
  Take(call);
}

// What is to be done follows from the notification. The payload only names it again.
void Process(Call& call) {
  const Note note = Take(call);
  // An invitation brings the caller into the note's clan; a request brings its sender into the
  // caller's clan.
  if (note.type == NotificationMetadataType::ClanInvite) {
    Admit(call, note.clan_id, call.Me());
  } else if (note.type == NotificationMetadataType::ClanRequest) {
    Admit(call, MyClan(call).clan.clan_id, call.PlayerWith(note.by));
  } else if (note.type == NotificationMetadataType::ReportMessage) {
    DeleteLine(call, Found(With(MyClan(call).chat, &ChatLine::id, note.message_id), "message_not_found"),
               call.player_id);
  }
}

}  // namespace

void AddInboxRules(Routes& routes) {
  routes.Add("GET /notifications/v1/inboxes/*", &List);
  routes.Add("DELETE /notifications/v1/inboxes/*/notifications/*", &DismissNotification);
  routes.Add("POST /notifications/v1/inboxes/*/notifications/*/process", &Process);
}

}  // namespace OrvikGames::Tamsic::Server
