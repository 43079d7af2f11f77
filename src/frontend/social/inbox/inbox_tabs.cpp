/*
 * Switches the panel between the profile and the inbox. Turned reports which tab was pressed but
 * changes nothing by itself; the panels turn only when Show is called with new content. Follow,
 * called by Show, keeps shows_inbox_ and binds the inbox's view model for as long as the inbox is
 * shown.
 */
#include "frontend/social/inbox/inbox_tabs.h"

#include <utility>

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "frontend/social/inbox/notification_inbox_view_model.h"
#include "ui/controls/i_tab_cta_provider.h"

namespace OrvikGames::Tamsic {

void InboxTabs::Describe(Fields<InboxTabs>& fields) {
  fields("tabsContainer", &InboxTabs::tabs_container_)("profilePanel", &InboxTabs::profile_panel_);
  fields("inboxPanel", &InboxTabs::inbox_panel_)("profileTab", &InboxTabs::profile_tab_);
  fields("inboxTab", &InboxTabs::inbox_tab_)("profileTabActive", &InboxTabs::profile_tab_active_);
  fields("inboxTabActive", &InboxTabs::inbox_tab_active_)("newMessagesCTA", &InboxTabs::new_messages_cta_);
  fields("newMessagesLabel", &InboxTabs::new_messages_label_);
  fields("notificationsInboxViewModel", &InboxTabs::notifications_inbox_view_model_);
}

// False stands for the profile, true for the inbox.
Observable<bool> InboxTabs::Turned() const {
  return Merge(profile_tab_->Clicked() | Map([](Unit) { return false; }),
               inbox_tab_->Clicked() | Map([](Unit) { return true; }));
}

bool InboxTabs::Show(const Content& content) {
  // This has to come first, as it sets the shows_inbox_ that the lines below read.
  Follow(content);
  tabs_container_->SetActive(content.has_inbox);
  profile_tab_active_->SetActive(!shows_inbox_);
  inbox_tab_active_->SetActive(shows_inbox_);
  profile_panel_->SetActive(!shows_inbox_);
  inbox_panel_->SetActive(shows_inbox_);
  new_messages_cta_->SetActive(content.has_inbox && content.notification_count > 0);
  new_messages_label_->SetUnlocalisedText(CountOnBadge(content.notification_count));
  return shows_inbox_;
}

// What is in the inbox arrives there by itself.
void InboxTabs::Follow(const Content& content) {
  // A chosen inbox that is not there falls back to the profile.
  const bool shows_inbox = content.has_inbox && content.is_inbox_chosen;
  // If the side stays the same, the binding stays too, and content.inbox is not looked at.
  if (std::exchange(shows_inbox_, shows_inbox) == shows_inbox) return;
  inbox_.Clear();
  if (shows_inbox && notifications_inbox_view_model_)
    inbox_.Set([&] { return ViewModel::Bind(*notifications_inbox_view_model_, content.inbox); });
}

}  // namespace OrvikGames::Tamsic
