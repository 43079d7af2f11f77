/*
 * Serves the chat and the notice of the caller's own clan. Each rule reaches the clan through
 * MyClan, which refuses a caller without one, and message ids are looked up in that clan's chat
 * alone. What a player writes to the chat passes through TextFrom before it is stored, and the
 * rules that edit, moderate or report find their line through TextLine, which admits text lines
 * only.
 */
#include <algorithm>

#include "engine/text/split.h"
#include "server/world/cards.h"
#include "server/world/notices.h"

#include "clans.h"
#include "profile.h"
#include "routes.h"

namespace OrvikGames::Tamsic::Server {
namespace {

void RequireBrevity(std::string_view text) {
  Require(LengthOf(text) <= World::Cards().consts.clan_settings.message_length, "message_too_long");
}

// A player can only ever say a text, be it sent as such or in its record: the other kinds of line are the server's.
Json TextFrom(const std::string& sent) {
  const auto record = TryFromJsonText<TextMessage>(sent);
  // A record of another type, or one with an empty message, is not obeyed but said literally, as
  // the text that was sent.
  const bool is_record = record && record->type == ClanMessageType::Text && !record->message.empty();
  const std::string& text = is_record ? record->message : sent;
  // Trimmed for this test only; the stored text keeps its outer spaces.
  Require(!Trim(text).empty(), "message_empty");
  RequireBrevity(text);
  // Built anew, so that nothing but the message is taken from a record of the client's.
  return ToJson(TextMessage{.message = text});
}

ChatLine& TextLine(const Call& call, std::string_view id, ClanPower least = ClanPower::Member) {
  ChatLine* const line = With(MyClan(call, least).chat, &ChatLine::id, id);
  // A line of another kind is refused just like a missing one.
  return Found(line && FromJson<TextMessage>(line->contents).type == ClanMessageType::Text ? line : nullptr,
               "message_not_found");
}

ChatLine& LineToModerate(const Call& call) {
  return TextLine(call, call.ids[0], World::ClanRules().permissions.min_requests_power);
}

GetChannelResponse GetChannel(Call& call) {
  return {ClanChannel{MyClan(call).notice}};
}

void UpdateChannel(Call& call, const UpdateChannelRequest& request) {
  // An empty message passes, which clears the notice.
  RequireBrevity(request.channel.message);
  MyClan(call, World::ClanRules().permissions.min_notice_power).notice = request.channel.message;
}

// Whichever way it leads from the given line, a page has the newest first.
ListMessagesResponse ListMessages(Call& call, const ListMessagesRequest& request) {
  const bool is_forward = request.direction == ClanChatSearchDirection::Forward;
  // A copy, because the reversal must not disturb the chat itself: Say appends to its end and
  // takes the last line for the newest.
  std::vector<ChatLine> lines = MyClan(call).chat;
  if (!is_forward) std::ranges::reverse(lines);
  ListMessagesResponse response;
  for (const ChatLine& line : PageAfter(lines, &ChatLine::id, request.message_id, request.limit))
    response.messages.push_back(MessageOf(call, line));
  if (is_forward) std::ranges::reverse(response.messages);
  return response;
}

void CreateMessage(Call& call, const CreateMessageRequest& request) {
  ClanHall& hall = MyClan(call);
  // A client that has not heard the answer sends the same again.
  const ChatLine* const sent = With(hall.chat, &ChatLine::client_id, request.client_id);
  if (sent && sent->author == call.player_id) return;
  ChatLine& line = Say(call, hall, call.player_id, TextFrom(request.message));
  // Say has given the line a client id of its own, which stays if the request brings none.
  if (!request.client_id.empty()) line.client_id = request.client_id;
}

void UpdateMessage(Call& call, const UpdateMessageRequest& request) {
  ChatLine& line = TextLine(call, request.message.message_id);
  // Power does not help here: even an owner can edit no lines but his own.
  Require(line.author == call.player_id, "insufficient_power");
  // TextFrom refuses a bad text before the assignment, so the old contents then stay.
  line.contents = TextFrom(request.message.contents.message);
  line.edited_at = call.now;
}

// Which settles the report of it.
void DeleteMessage(Call& call) {
  ChatLine& line = LineToModerate(call);
  DeleteLine(call, line, call.player_id);
  // DeleteLine only marks the line and leaves it in the chat, so the reference still holds here.
  std::erase_if(MyClan(call).inbox, [&](const Note& note) { return note.message_id == line.id; });
}

void RestoreMessage(Call& call) {
  // The name in deleted_by may stay, since MessageOf reads it only while deleted_at is set.
  LineToModerate(call).deleted_at.reset();
}

void ReportMessage(Call& call) {
  const std::string& id = TextLine(call, call.ids[0]).id;
  std::vector<Note>& inbox = MyClan(call).inbox;
  // One report of a message is enough; further ones succeed without adding a note.
  if (With(inbox, &Note::message_id, id)) return;
  Notify(call, inbox, {.type = NotificationMetadataType::ReportMessage, .by = call.player_id, .message_id = id});
}

}  // namespace

void AddChatRules(Routes& routes) {
  routes.Add("GET /casual-clans/v2/channel", &GetChannel);
  routes.Add("POST /casual-clans/v2/update-channel", &UpdateChannel);
  routes.Add("POST /casual-clans/v2/list-messages", &ListMessages);
  routes.Add("POST /casual-clans/v2/create-message", &CreateMessage);
  routes.Add("POST /casual-clans/v2/update-message", &UpdateMessage);
  routes.Add("DELETE /casual-clans/v2/*/delete-message", &DeleteMessage);
  routes.Add("POST /casual-clans/v2/*/restore-message", &RestoreMessage);
  routes.Add("POST /casual-clans/v2/*/report-message", &ReportMessage);
}

}  // namespace OrvikGames::Tamsic::Server
