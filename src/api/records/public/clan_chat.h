/*
 * Defines the records of a clan's chat: the message above it, the messages themselves and the
 * requests that write and list them. A message travels in two layers, since ClanMessageContents
 * holds a JSON text that has to be read a second time as one of the typed contents, chosen by its
 * ClanMessageType. Times arrive as offsets and become moments in CalculateTimes. An invitation
 * takes its deadline from its ClanMessage, so that message needs its time_fetched first.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/clans.h"
#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// Unlike all others, the offsets of the chat are in milliseconds.

// The message that stays above the chat.
struct ClanChannel {
  std::string message;

  static void Describe(Fields<ClanChannel>& fields);
};

struct ClanMessageContents {
  std::optional<GetNamePlateResponse> member;
  std::string client_id;  // the sender's own id for the message
  std::string member_id;
  bool notice = false;
  std::string message;  // the JSON text of one of the typed contents below

  static void Describe(Fields<ClanMessageContents>& fields);
};

struct ClanMessage {
  std::string message_id;
  ClanMessageContents contents;
  // Being in milliseconds, 5000 here means five seconds, while in ClanWidget::joined_at_offset it
  // would be 5000 seconds.
  double created_at_offset = 0;
  // Absent for a message that was not changed or deleted, so test these and the moments below
  // before use.
  std::optional<double> updated_at_offset, deleted_at_offset;
  std::optional<GetNamePlateResponse> deleted_by;
  Instant time_fetched, created_at;
  std::optional<Instant> updated_at, deleted_at;

  static void Describe(Fields<ClanMessage>& fields);

  void CalculateTimes(Instant now);
};

// Seven kinds share six structs, because joining and leaving have the same contents.
enum class ClanMessageType {
  Text,
  BattleInvite,
  BattleResult,
  ClanJoined,
  ClanLeft,
  ClanBanCreated,
  ClanRoleChanged,
  Invalid
};

void Describe(EnumNames<ClanMessageType>& names);

struct TextMessage {
  ClanMessageType type = ClanMessageType::Text;
  std::string message;

  static void Describe(Fields<TextMessage>& fields);
};

// An invitation to a friendly battle.
struct PvPRequestMessageContents {
  ClanMessageType type = ClanMessageType::BattleInvite;
  std::string war_id;
  // Absent when the invitation has no deadline; invite_deadline is then empty too.
  std::optional<float> invite_deadline_offset;
  std::optional<Instant> invite_deadline;

  static void Describe(Fields<PvPRequestMessageContents>& fields);

  // From the moment at which its message was fetched.
  void CalculateTimes(const ClanMessage& message);
};

struct PvPResultMessageContents {
  ClanMessageType type = ClanMessageType::BattleResult;
  std::vector<GetNamePlateResponse> players;
  int winning_team_index = 0;

  static void Describe(Fields<PvPResultMessageContents>& fields);
};

struct ClanJoinLeaveMessageContents {
  // Starts as ClanJoined, so whoever builds one for a player who leaves has to set ClanLeft.
  ClanMessageType type = ClanMessageType::ClanJoined;
  std::optional<GetNamePlateResponse> player;

  static void Describe(Fields<ClanJoinLeaveMessageContents>& fields);
};

struct ClanBanMessageContents {
  ClanMessageType type = ClanMessageType::ClanBanCreated;
  std::optional<GetNamePlateResponse> source_player, banned_player;
  int duration = 0;

  static void Describe(Fields<ClanBanMessageContents>& fields);
};

struct ClanRoleChangeMessageContents {
  ClanMessageType type = ClanMessageType::ClanRoleChanged;
  std::optional<GetNamePlateResponse> source_player, target_player;
  // Until both are set they are equal, which reads as no change of role.
  ClanPower old_power = ClanPower::Member, new_power = ClanPower::Member;

  static void Describe(Fields<ClanRoleChangeMessageContents>& fields);
};

struct UpdateChannelRequest {
  ClanChannel channel;

  static void Describe(Fields<UpdateChannelRequest>& fields);
};

struct GetChannelResponse {
  // Being optional, it tells a clan without a channel from one whose message is empty.
  std::optional<ClanChannel> channel;

  static void Describe(Fields<GetChannelResponse>& fields);
};

struct CreateMessageRequest {
  // The id is also part of ClanMessageContents, so a sender can find his own message among those
  // listed.
  std::string client_id, message;
  bool notice = false;

  static void Describe(Fields<CreateMessageRequest>& fields);
};

struct UpdateMessageRequest {
  ClanMessage message;

  static void Describe(Fields<UpdateMessageRequest>& fields);
};

struct ListMessagesRequest {
  std::string message_id;  // where the page begins
  // Starts as Invalid, and the limit at 0, so the caller has to choose both.
  ClanChatSearchDirection direction = ClanChatSearchDirection::Invalid;
  int limit = 0;

  static void Describe(Fields<ListMessagesRequest>& fields);
};

struct ListMessagesResponse {
  std::vector<ClanMessage> messages;

  static void Describe(Fields<ListMessagesResponse>& fields);

  void CalculateTimes(Instant now);
};

}  // namespace OrvikGames::Tamsic
