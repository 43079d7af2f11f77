/*
 * Reads notifications in two steps, because the record type of the metadata depends on a "type"
 * value inside it. The first step keeps the metadata as raw JSON in source.
 * ListNotificationsResponse::CalculateTimes then calls Parse on each notification, which picks the
 * record type, fills metadata and works out the creation time. Until that has run, metadata and
 * created_at are not ready to use.
 */
#include "api/records/notifications.h"

namespace OrvikGames::Tamsic {

NotificationMetadataType NotificationMetadata::TypeFromRaw(const Json& source) {
  const Json* const type = source.Find("type");
  // Both a missing key and a value that isn't text end up as a null name, so neither is
  // dereferenced.
  const std::string* const name = type ? type->AsText() : nullptr;
  return ParseJsonNameOrDefault(name ? *name : "", NotificationMetadataType::Invalid);
}

// Looks at the type first and then reads the same JSON again as the matching record. A new kind
// needs a case here as well as its own Describe.
Shared<NotificationMetadata> NotificationMetadata::FromRaw(const Json& source) {
  switch (TypeFromRaw(source)) {
    case NotificationMetadataType::ReportMessage:
      return FromJson<Shared<ClanReportMessageNotification>>(source);
    case NotificationMetadataType::ClanRequest:
      return FromJson<Shared<ClanRequestNotification>>(source);
    case NotificationMetadataType::ClanInvite:
      return FromJson<Shared<ClanInviteNotification>>(source);
    case NotificationMetadataType::ClanKick:
      return FromJson<Shared<ClanKickNotification>>(source);
    case NotificationMetadataType::ClanBan:
      return FromJson<Shared<ClanBanNotification>>(source);
    default:
      // Types without a case, Invalid among them, give null instead of an error, so one unfamiliar
      // notification doesn't stop the list.
      return nullptr;
  }
}

void Notification::Parse(Instant now) {
  const Shared<NotificationMetadata> typed = NotificationMetadata::FromRaw(source);
  // Runs before the result is stored in metadata, and only if a record was made. For a type
  // without a case, metadata ends up null, so readers must check it.
  if (typed) typed->Parse(now);
  metadata = typed;
  created_at = now + std::chrono::seconds(created_at_offset);
}

void ListNotificationsResponse::CalculateTimes(Instant now) {
  // Despite its name, this also builds the typed metadata, so it is needed even where no times are
  // shown.
  for (Notification& notification : notifications) notification.Parse(now);
}

void NotificationMetadata::Describe(Fields<NotificationMetadata>& fields) {
  fields("type", &NotificationMetadata::type);
}

void ClanReportMessageNotification::Describe(Fields<ClanReportMessageNotification>& fields) {
  fields.Inherit<NotificationMetadata>();
  fields("message", &ClanReportMessageNotification::message)("by", &ClanReportMessageNotification::by);
}

void ClanRequestNotification::Describe(Fields<ClanRequestNotification>& fields) {
  fields.Inherit<NotificationMetadata>();
  fields("member", &ClanRequestNotification::member);
}

void ClanNotification::Describe(Fields<ClanNotification>& fields) {
  fields.Inherit<NotificationMetadata>();
  fields("clan", &ClanNotification::clan)("by", &ClanNotification::by);
}

void ClanInviteNotification::Describe(Fields<ClanInviteNotification>& fields) {
  // Adds no keys of its own. The separate type exists so that an invite can be told from a kick,
  // which has the same fields.
  fields.Inherit<ClanNotification>();
}

void ClanKickNotification::Describe(Fields<ClanKickNotification>& fields) {
  fields.Inherit<ClanNotification>();
}

void ClanBanNotification::Describe(Fields<ClanBanNotification>& fields) {
  fields.Inherit<ClanNotification>();
  fields("ban", &ClanBanNotification::ban);
}

void Notification::Describe(Fields<Notification>& fields) {
  using Self = Notification;
  fields("notificationId", &Self::notification_id)("targetId", &Self::target_id);
  // The "metadata" key fills source, not the metadata member, which Parse builds from it later.
  fields("createdAtOffset", &Self::created_at_offset)("metadata", &Self::source)("topic", &Self::topic);
}

void ListNotificationsResponse::Describe(Fields<ListNotificationsResponse>& fields) {
  fields("notifications", &ListNotificationsResponse::notifications);
}

void NotificationPayload::Describe(Fields<NotificationPayload>& fields) {
  fields("type", &NotificationPayload::type);
}

void ProcessNotificationRequest::Describe(Fields<ProcessNotificationRequest>& fields) {
  fields("payload", &ProcessNotificationRequest::payload)("type", &ProcessNotificationRequest::type);
}

}  // namespace OrvikGames::Tamsic
