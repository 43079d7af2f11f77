/*
 * Shows the inbox and its entries. The inbox's view model switches between the loading, empty and
 * loaded objects and hands the items to the list; each entry's view model fills one row with
 * plates, a message, texts and buttons. Presses and pulls are forwarded to callbacks in the
 * models, so nothing here changes an entry. Rows come from a pool, so OnModelChanged has to clear
 * what an earlier entry left behind.
 */
#include "frontend/social/inbox/notification_inbox_view_model.h"

#include <algorithm>

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/texts/localised_text.h"
#include "frontend/clans/chat/clan_message_view_model.h"
#include "frontend/plates/clan_widget_view_model.h"
#include "frontend/plates/name_plate_view_model.h"
#include "ui/controls/localised_timestamp.h"
#include "ui/lists/grid_layout_group_optimised.h"
#include "ui/lists/pull_to_refresh.h"

namespace OrvikGames::Tamsic {
namespace {

// What an entry says after the name of the player, and what can be done about it.
struct Wording {
  NotificationMetadataType type;
  const char *event, *process, *dismiss;
};

// OnModelChanged looks the row up by type, so the order is free. An empty process text belongs to
// an entry that can only be dismissed.
constexpr Wording wordings[] = {
    {NotificationMetadataType::ReportMessage, "INBOX_REPORT", "INBOX_REPORT_DELETE", "INBOX_REPORT_KEEP"},
    {NotificationMetadataType::ClanRequest, "INBOX_REQUEST", "INBOX_REQUEST_ACCEPT", "INBOX_DECLINE"},
    {NotificationMetadataType::ClanInvite, "INBOX_INVITE", "INBOX_INVITE_ACCEPT", "INBOX_DECLINE"},
    {NotificationMetadataType::ClanKick, "INBOX_KICK", "", "INBOX_DISMISS"},
    {NotificationMetadataType::ClanBan, "INBOX_BAN", "", "INBOX_DISMISS"},
};

}  // namespace

void NotificationItemViewModel::Describe(Fields<NotificationItemViewModel>& fields) {
  using View = NotificationItemViewModel;
  fields("playerWidget", &View::player_widget_)("clanWidget", &View::clan_widget_)("ban", &View::ban_);
  fields("message", &View::message_);
  fields("eventText", &View::event_text_)("createdAt", &View::created_at_);
  fields("processButton", &View::process_button_)("processButtonText", &View::process_button_text_);
  fields("dismissButton", &View::dismiss_button_)("dismissButtonText", &View::dismiss_button_text_);
}

void NotificationItemViewModel::OnStart() {
  Forward(process_button_->Clicked(), &NotificationItemModel::on_process_notification);
  Forward(dismiss_button_->Clicked(), &NotificationItemModel::on_dismiss_notification);
}

void NotificationItemViewModel::OnModelChanged() {
  const NotificationItemModel& item = *Model();
  // Plates that the entry lacks are hidden and also given a null model, so that a reused row lets
  // go of the old one.
  player_widget_->Object().SetActive(item.player_widget != nullptr);
  player_widget_->SetModel(item.player_widget);
  clan_widget_->SetModel(item.clan_widget);
  ban_->Object().SetActive(item.ban != nullptr);
  ban_->SetModel(item.ban);
  // The message of the entry shown before must go at once, since the new one comes through the
  // binding and may come later.
  message_->SetModel(nullptr);
  shown_message_.Set([&] { return message_ ? ViewModel::Bind(*message_, item.message) : Subscription(); });
  created_at_->SetTimestamp(item.created_at);
  // The service sets this callback only for types that can be processed, and the button follows
  // it.
  process_button_->Object().SetActive(static_cast<bool>(item.on_process_notification));

  const Wording* const wording = std::ranges::find(wordings, item.type, &Wording::type);
  if (wording == std::end(wordings)) return;
  event_text_->SetLocalisedText(wording->event);
  process_button_text_->SetLocalisedText(wording->process);
  dismiss_button_text_->SetLocalisedText(wording->dismiss);
}

void NotificationItemViewModel::UnloadResources() {
  // The binding ends here, or it could go on filling a row that is no longer in use.
  shown_message_.Clear();
  player_widget_->UnloadResources();
  clan_widget_->UnloadResources();
}

void NotificationInboxViewModel::Describe(Fields<NotificationInboxViewModel>& fields) {
  using View = NotificationInboxViewModel;
  fields("noResultsObject", &View::no_results_object_)("loadingObject", &View::loading_object_);
  fields("loadedObject", &View::loaded_object_)("inboxList", &View::inbox_list_)("pull", &View::pull_);
}

void NotificationInboxViewModel::OnStart() {
  // An inbox without the pull control simply cannot be refreshed by pulling.
  if (pull_) Forward(pull_->Pulled(), &NotificationInboxModel::on_refresh);
}

void NotificationInboxViewModel::OnModelChanged() {
  using enum NotificationInboxModel::LoadingState;
  const NotificationInboxModel& inbox = *Model();
  // One state is true at a time, so at most one of the three objects is active.
  no_results_object_->SetActive(inbox.load_state == NoResults);
  loading_object_->SetActive(inbox.load_state == Loading);
  loaded_object_->SetActive(inbox.load_state == Loaded);
  const bool is_loaded = inbox.load_state == Loaded;
  if (inbox_list_) {
    // The items go in before the scrolling, so that the list jumps to the top of the new content.
    items_.Show(*inbox_list_, inbox.items);
    // What comes while he reads leaves the player where he is.
    if (is_loaded && !was_loaded_) inbox_list_->ScrollTo(0);
  }
  // This has to stay last, as the check above needs the state of the model before.
  was_loaded_ = is_loaded;
}

}  // namespace OrvikGames::Tamsic
