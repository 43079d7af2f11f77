/*
 * Describes the clan chat records and turns the millisecond offsets in them into moments.
 * ListMessagesResponse passes one fetch time to its messages, and each message keeps it as
 * time_fetched. The contents of a PvP request count their deadline from that stored time, so the
 * message's CalculateTimes has to run before theirs. The list does not take that second step,
 * which is left to the caller.
 */
#include "api/records/clan_chat.h"

namespace OrvikGames::Tamsic {
namespace {

std::optional<Instant> MillisecondsAfter(Instant moment, std::optional<double> offset) {
  if (!offset) return std::nullopt;
  return moment + FromSeconds(*offset / 1000);
}

}  // namespace

void ClanMessage::CalculateTimes(Instant now) {
  // Kept because the deadline of an invite is counted from it later.
  time_fetched = now;
  // The result is unwrapped here, so created_at_offset must have a value. The two moments below
  // stay optional, and a missing offset clears what an earlier call had set.
  created_at = *MillisecondsAfter(now, created_at_offset);
  updated_at = MillisecondsAfter(now, updated_at_offset);
  deleted_at = MillisecondsAfter(now, deleted_at_offset);
}

// Counts from the time the message was fetched rather than from the present, so the deadline does
// not shift however late or often this is called.
void PvPRequestMessageContents::CalculateTimes(const ClanMessage& message) {
  invite_deadline = MillisecondsAfter(message.time_fetched, invite_deadline_offset);
}

// All messages get the same moment, so differences between their offsets carry over exactly to
// their times.
void ListMessagesResponse::CalculateTimes(Instant now) {
  for (ClanMessage& message : messages) message.CalculateTimes(now);
}

// The valid types have two spellings, which differ in the case of the first letter; Invalid has
// one. A new type needs its entry here as well as in the enum.
void Describe(EnumNames<ClanMessageType>& names) {
  using enum ClanMessageType;
  names(Text, "Text", "text")(BattleInvite, "BattleInvite", "battleInvite");
  names(BattleResult, "BattleResult", "battleResult")(ClanJoined, "ClanJoined", "clanJoined");
  names(ClanLeft, "ClanLeft", "clanLeft")(ClanBanCreated, "ClanBanCreated", "clanBanCreated");
  names(ClanRoleChanged, "ClanRoleChanged", "clanRoleChanged")(Invalid, "Invalid");
}

void ClanChannel::Describe(Fields<ClanChannel>& fields) {
  fields("message", &ClanChannel::message);
}

void ClanMessageContents::Describe(Fields<ClanMessageContents>& fields) {
  using Self = ClanMessageContents;
  // CreateMessageRequest describes its clientId without null_if_empty, so do not count on an empty
  // id being treated alike in both.
  fields("member", &Self::member)("clientId", &Self::client_id, {.null_if_empty = true});
  fields("memberId", &Self::member_id, {.null_if_empty = true})("notice", &Self::notice)("message", &Self::message);
}

void ClanMessage::Describe(Fields<ClanMessage>& fields) {
  using Self = ClanMessage;
  fields("messageId", &Self::message_id)("contents", &Self::contents)("createdAtOffset", &Self::created_at_offset);
  fields("updatedAtOffset", &Self::updated_at_offset)("deletedAtOffset", &Self::deleted_at_offset);
  // The calculated moments have keys beside the raw offsets. A later CalculateTimes overwrites
  // them, counting from the new moment.
  fields("deletedBy", &Self::deleted_by)("timeFetched", &Self::time_fetched)("createdAt", &Self::created_at);
  fields("updatedAt", &Self::updated_at)("deletedAt", &Self::deleted_at);
}

// From here to ClanRoleChangeMessageContents, each contents record has its type under the same
// key, "type".
void TextMessage::Describe(Fields<TextMessage>& fields) {
  fields("type", &TextMessage::type)("message", &TextMessage::message);
}

void PvPRequestMessageContents::Describe(Fields<PvPRequestMessageContents>& fields) {
  using Self = PvPRequestMessageContents;
  // Only the offset has a key. The deadline itself is not described, so it has to be calculated
  // again for a record that was read back.
  fields("type", &Self::type)("warId", &Self::war_id)("inviteDeadlineOffset", &Self::invite_deadline_offset);
}

void PvPResultMessageContents::Describe(Fields<PvPResultMessageContents>& fields) {
  using Self = PvPResultMessageContents;
  fields("type", &Self::type)("players", &Self::players)("winningTeamIndex", &Self::winning_team_index);
}

void ClanJoinLeaveMessageContents::Describe(Fields<ClanJoinLeaveMessageContents>& fields) {
  fields("type", &ClanJoinLeaveMessageContents::type)("player", &ClanJoinLeaveMessageContents::player);
}

void ClanBanMessageContents::Describe(Fields<ClanBanMessageContents>& fields) {
  using Self = ClanBanMessageContents;
  fields("type", &Self::type)("sourcePlayer", &Self::source_player)("bannedPlayer", &Self::banned_player);
  fields("duration", &Self::duration);
}

void ClanRoleChangeMessageContents::Describe(Fields<ClanRoleChangeMessageContents>& fields) {
  using Self = ClanRoleChangeMessageContents;
  fields("type", &Self::type)("sourcePlayer", &Self::source_player)("targetPlayer", &Self::target_player);
  fields("oldPower", &Self::old_power)("newPower", &Self::new_power);
}

void UpdateChannelRequest::Describe(Fields<UpdateChannelRequest>& fields) {
  fields("channel", &UpdateChannelRequest::channel);
}

void GetChannelResponse::Describe(Fields<GetChannelResponse>& fields) {
  fields("channel", &GetChannelResponse::channel);
}

void CreateMessageRequest::Describe(Fields<CreateMessageRequest>& fields) {
  using Self = CreateMessageRequest;
  fields("clientId", &Self::client_id)("message", &Self::message)("notice", &Self::notice);
}

void UpdateMessageRequest::Describe(Fields<UpdateMessageRequest>& fields) {
  fields("message", &UpdateMessageRequest::message);
}

void ListMessagesRequest::Describe(Fields<ListMessagesRequest>& fields) {
  using Self = ListMessagesRequest;
  fields("messageId", &Self::message_id, {.null_if_empty = true})("direction", &Self::direction)("limit", &Self::limit);
}

void ListMessagesResponse::Describe(Fields<ListMessagesResponse>& fields) {
  fields("messages", &ListMessagesResponse::messages);
}

}  // namespace OrvikGames::Tamsic
