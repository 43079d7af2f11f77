#pragma once

#include "engine/reactive/observable.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Button;
class LocalisedText;
class NotificationInboxViewModel;
struct NotificationInboxModel;

// On a dialog that has an inbox beside its page, with a tab for each of the two. Without an inbox, the page is alone.
class InboxTabs final : public Component {
 public:
  struct Content {
    bool has_inbox = false, is_inbox_chosen = false;
    int notification_count = 0;
    Observable<Shared<NotificationInboxModel>> inbox = {};
  };

  static void Describe(Fields<InboxTabs>& fields);

  // Says whether the inbox is seen, and not the page.
  bool Show(const Content& content);
  // The player turns to the inbox, or away from it.
  Observable<bool> Turned() const;

 private:
  void OnDisable() override { Follow({}); }
  void Follow(const Content& content);

  Ref<SceneObject> tabs_container_, profile_panel_, inbox_panel_, profile_tab_active_, inbox_tab_active_;
  Ref<Button> profile_tab_, inbox_tab_;
  Ref<SceneObject> new_messages_cta_;
  Ref<LocalisedText> new_messages_label_;
  Ref<NotificationInboxViewModel> notifications_inbox_view_model_;

  bool shows_inbox_ = false;
  SubscriptionSlot inbox_;
};

}  // namespace OrvikGames::Tamsic
