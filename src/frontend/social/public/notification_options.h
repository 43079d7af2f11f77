/*
 * Holds five row templates, one for each kind of clan entry.
 */
#pragma once

#include "engine/lifetime/subscription.h"
#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

class Template;

// The rows of the inboxes.
struct NotificationOptions {
  Shared<const Template> clan_report_message_item_template, clan_request_item_template, clan_invite_item_template,
      clan_kick_item_template, clan_ban_item_template;

  // Fields are made known here, so a template added above needs its entry too.
  static void Describe(Fields<NotificationOptions>& fields);
};

}  // namespace OrvikGames::Tamsic
