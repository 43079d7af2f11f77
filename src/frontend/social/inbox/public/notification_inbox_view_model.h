/*
 * Puts an inbox and its entries on the screen. The inbox view model has an object each for
 * loading, for no results and for the loaded list, and draws its entries from a pool instead of
 * making them anew. An entry is bound to one NotificationItemModel at a time, and gives up its
 * resources when it goes back to the pool.
 */
#pragma once

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"
#include "frontend/social/inbox/notification_inbox_model.h"
#include "ui/lists/pooled_list.h"

namespace OrvikGames::Tamsic {

class Button;
class ClanMessageViewModel;
class ClanWidgetViewModel;
class GridLayoutGroupOptimised;
class LocalisedText;
class LocalisedTimestamp;
class NamePlateViewModel;
class PullToRefresh;

// An entry of an inbox: content/social/notification.xml. What it says, and what its buttons are called, depends on its
// kind.
class NotificationItemViewModel final : public ViewModelOf<NotificationItemModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<NotificationItemViewModel> {
    // A despawned entry lives on for reuse, so what it holds for its last model has to be let go
    // here and not in a destructor.
    void OnDespawned(NotificationItemViewModel& item) override { item.UnloadResources(); }
  };

  static void Describe(Fields<NotificationItemViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void UnloadResources();

  Ref<NamePlateViewModel> player_widget_, ban_;
  Ref<ClanWidgetViewModel> clan_widget_;
  Ref<ClanMessageViewModel> message_;
  Ref<LocalisedText> event_text_, process_button_text_, dismiss_button_text_;
  Ref<LocalisedTimestamp> created_at_;
  Ref<Button> process_button_, dismiss_button_;
  // The reported message is an observable of its own and can arrive after the entry is bound. The
  // slot keeps one subscription, so the message of an earlier model cannot turn up in a reused
  // entry.
  SubscriptionSlot shown_message_;
};

// An inbox, wherever it is shown: content/social/inbox.xml. Pulled down, it comes anew.
class NotificationInboxViewModel final : public ViewModelOf<NotificationInboxModel> {
 public:
  static void Describe(Fields<NotificationInboxViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<SceneObject> no_results_object_, loading_object_, loaded_object_;
  Ref<GridLayoutGroupOptimised> inbox_list_;
  Ref<PullToRefresh> pull_;
  PooledList<NotificationItemViewModel::Pool> items_{this};
  bool was_loaded_ = false;
};

}  // namespace OrvikGames::Tamsic
