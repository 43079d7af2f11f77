/*
 * Declares the menu's tab bar, which stands between the services that count what is new, the
 * scroll snapper that knows the current page, and the tab provider that carries out a switch. Its
 * buttons are made from the provider's definitions, and each is kept as a view with its model.
 * Pages and counts flow into the models, while clicks flow out through Open.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/scene/component_type.h"
#include "foundation/types/enums.h"
#include "frontend/navigation/i_tab_provider.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IClanChatService;
class ICollectionService;
class IConfigService;
class IDialogService;
class ILiveEventService;
class INotificationsService;
class IStoreService;
class ITamsicApi;
class ScrollSnapper;
class TabViewModel;
struct TabModel;

// The tab bar of the menu: a button for each of its screens. The one in sight is marked, and numbers say where
// something waits for the player.
class TabControl final : public Component {
 public:
  static void Describe(Fields<TabControl>& fields);

  void TriggerTabChangedTelemetry(int tab_index);

 private:
  struct Tab {
    Ref<TabViewModel> view;
    // Also held by the badge subscription of the tab, so that marks and badge texts change one and
    // the same model.
    Shared<TabModel> model;
  };

  void OnStart() override;
  void CreateButtons(const std::vector<TabDefinition>& definitions);
  Tab CreateButton(const TabDefinition& definition);
  void Mark(int page);
  // Never yields for a tab without one.
  Observable<int> GetTabCTAValue(const std::string& screen) const;
  Observable<int> PlayerInboxCTAValue() const;
  static void ShowBadge(const Tab& tab, const std::string& screen, int count);
  void Open(const MainScreenDefinition& screen);
  void MarkLiveEventsSeen();

  Need<IConfigService> config_{this};
  Need<ICollectionService> collection_service_{this};
  Need<IStoreService> store_service_{this};
  Need<ILiveEventService> live_event_service_{this};
  Need<IDialogService> dialog_service_{this};
  Need<ITamsicApi> tamsic_api_{this};
  Need<GameStateRepository> game_state_repository_{this};
  Need<INotificationsService, NotificationInboxType::Clan> clan_inbox_{this};
  Need<INotificationsService, NotificationInboxType::Player> player_inbox_{this};
  Need<IClanChatService> clan_chat_service_{this};
  Need<ITabProvider> tab_provider_{this};
  Need<ScrollSnapper> scroll_snapper_{this};
  Ref<SceneObject> tabs_container_;

  // In the order of the definitions, as the index is compared with the snapper's page.
  std::vector<Tab> tabs_;
  bool is_dialog_visible_ = false;
  // Kept apart from Lifetime(), since these end whenever the buttons are replaced, not only with
  // the component.
  Subscriptions badges_;
};

}  // namespace OrvikGames::Tamsic
