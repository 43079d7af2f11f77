/*
 * Turns a notification into the model of its row. The kind of metadata decides, by dynamic casts,
 * which parts are filled: the player's plate, the reported message, the clan and the ban. Parts
 * that do not apply stay null.
 */
#include "notification_items.h"

#include "api/records/notifications.h"
#include "frontend/clans/chat/i_clan_chat_service.h"
#include "frontend/contracts/i_clans_service.h"
#include "frontend/plates/clan_widget_model.h"
#include "frontend/plates/name_plate_model.h"
#include "frontend/social/inbox/notification_inbox_model.h"

namespace OrvikGames::Tamsic {
namespace {

// Reports and requests keep the player in fields of their own, so they are tried before the
// general clan notification. Other metadata names no player.
std::optional<GetNamePlateResponse> PlayerIn(const NotificationMetadata& about) {
  if (const auto* const report = dynamic_cast<const ClanReportMessageNotification*>(&about)) return report->by;
  if (const auto* const request = dynamic_cast<const ClanRequestNotification*>(&about)) return request->member;
  const auto* const other = dynamic_cast<const ClanNotification*>(&about);
  return other ? other->by : std::nullopt;
}

}  // namespace

Shared<NotificationItemModel> ItemOf(const Notification& notification, IClansService& clans, IClanChatService& chat) {
  // Whoever holds an item can therefore count on its notification having metadata; the service
  // does so when it processes one.
  if (!notification.metadata) return nullptr;
  const NotificationMetadata& about = *notification.metadata;
  const auto item = std::make_shared<NotificationItemModel>(
      NotificationItemModel{.type = about.type, .created_at = notification.created_at});
  if (const auto player = PlayerIn(about)) item->player_widget = clans.CreateNamePlateModel(*player);
  const auto* const report = dynamic_cast<const ClanReportMessageNotification*>(&about);
  if (report) item->message = chat.CreateMessageModel(report->message);
  const auto* const from_clan = dynamic_cast<const ClanNotification*>(&about);
  // A clan notification may come without its clan, and then the row has no clan widget.
  if (from_clan && from_clan->clan) item->clan_widget = clans.CreateClanWidgetModel(*from_clan->clan);
  const auto* const ban = dynamic_cast<const ClanBanNotification*>(&about);
  if (ban) item->ban = std::make_shared<NamePlateModel>(ban->ban);
  return item;
}

}  // namespace OrvikGames::Tamsic
