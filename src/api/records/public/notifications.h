#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/clan_chat.h"
#include "engine/lifetime/subscription.h"
#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// What a notification is about. Each kind has a class of its own.
struct NotificationMetadata {
  virtual ~NotificationMetadata() = default;

  NotificationMetadataType type = NotificationMetadataType::Invalid;

  static void Describe(Fields<NotificationMetadata>& fields);

  // Invalid where it names none, or one that this client does not know.
  static NotificationMetadataType TypeFromRaw(const Json& source);
  // Null for Invalid.
  static Shared<NotificationMetadata> FromRaw(const Json& source);

  // Calculates its times.
  virtual void Parse(Instant /*now*/) {}
};

struct ClanReportMessageNotification : NotificationMetadata {
  ClanMessage message;
  std::optional<GetNamePlateResponse> by;

  static void Describe(Fields<ClanReportMessageNotification>& fields);

  void Parse(Instant now) override { message.CalculateTimes(now); }
};

struct ClanRequestNotification : NotificationMetadata {
  std::optional<GetNamePlateResponse> member;

  static void Describe(Fields<ClanRequestNotification>& fields);
};

// What somebody has done to the player in the name of a clan.
struct ClanNotification : NotificationMetadata {
  std::optional<ClanWidget> clan;
  std::optional<GetNamePlateResponse> by;

  static void Describe(Fields<ClanNotification>& fields);
};

struct ClanInviteNotification : ClanNotification {
  static void Describe(Fields<ClanInviteNotification>& fields);
};

struct ClanKickNotification : ClanNotification {
  static void Describe(Fields<ClanKickNotification>& fields);
};

struct ClanBanNotification : ClanNotification {
  ClanBan ban;

  static void Describe(Fields<ClanBanNotification>& fields);

  void Parse(Instant now) override { ban.CalculateTimes(now); }
};

// An entry in the inbox of the player or of the clan.
struct Notification {
  std::string notification_id, target_id;
  int created_at_offset = 0;
  Json source;
  std::string topic;
  Shared<const NotificationMetadata> metadata;  // null for one of no kind that is known
  Instant created_at;

  static void Describe(Fields<Notification>& fields);

  // Fills the last two.
  void Parse(Instant now);
};

struct ListNotificationsResponse {
  std::vector<Notification> notifications;

  static void Describe(Fields<ListNotificationsResponse>& fields);

  // Parses them all.
  void CalculateTimes(Instant now);
};

struct NotificationPayload {
  NotificationPayloadType type = NotificationPayloadType::Invalid;

  static void Describe(Fields<NotificationPayload>& fields);
};

struct ProcessNotificationRequest {
  Json payload;  // a NotificationPayload
  NotificationInboxType type = NotificationInboxType::Player;

  static void Describe(Fields<ProcessNotificationRequest>& fields);
};

}  // namespace OrvikGames::Tamsic
