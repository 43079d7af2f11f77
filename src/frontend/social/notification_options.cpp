/*
 * Ties the item templates for a reported message, a request, an invitation, a kick and a ban to
 * the field names under which they are set, so a renamed field has to be renamed here as well.
 */
#include "frontend/social/notification_options.h"

#include "engine/scene/links.h"
#include "engine/scene/template.h"

namespace OrvikGames::Tamsic {

void NotificationOptions::Describe(Fields<NotificationOptions>& fields) {
  fields("clanReportMessageItemTemplate", &NotificationOptions::clan_report_message_item_template);
  fields("clanRequestItemTemplate", &NotificationOptions::clan_request_item_template);
  fields("clanInviteItemTemplate", &NotificationOptions::clan_invite_item_template);
  fields("clanKickItemTemplate", &NotificationOptions::clan_kick_item_template);
  fields("clanBanItemTemplate", &NotificationOptions::clan_ban_item_template);
}

}  // namespace OrvikGames::Tamsic
