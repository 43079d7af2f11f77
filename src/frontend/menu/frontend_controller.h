/*
 * Declares the menu's controller, which serves other code as menu state, as tab provider and as a
 * participant in the scene's start and end. Its state falls into three groups: links filled from
 * the scene, the current layout with its tabs, and the running glide and subscriptions. Others
 * watch the observables and ask for moves through ActivateTab or its scrolling variant. The
 * private methods form the chain that turns a configuration into pages.
 */
#pragma once

#include <vector>

#include "engine/geometry/curve.h"
#include "engine/reactive/subject.h"
#include "engine/routines/routine_runner.h"
#include "engine/scene/component_type.h"
#include "foundation/helpers/coro_queue.h"
#include "foundation/scenes/scene_init_manager.h"
#include "foundation/types/enums.h"
#include "frontend/navigation/i_frontend_controller.h"
#include "frontend/navigation/i_tab_provider.h"

#include "frontend_configuration.h"

namespace OrvikGames::Tamsic {

class Clock;
class IAudioService;
class IBattleScreenService;
class IConfigService;
class IDialogService;
class IErrorService;
class IFrontendService;
class IGameLogger;
class ILiveEventService;
class ILoadingCounter;
class INotificationsService;
class ISceneLoader;
class IUILocationService;
class Layouts;
class PollingManager;
class ScrollSnapper;
class ScrollView;
class TabControl;
class UiContentHost;

// The main menu: lays out its screens side by side, as the configuration says, and leads from one to another.
class FrontendController final : public Component,
                                 public IFrontendController,
                                 public ITabProvider,
                                 public IPreActivationBehaviour,
                                 public IActivationBehaviour,
                                 public ICleanupBehaviour {
 public:
  static void Describe(Fields<FrontendController>& fields);

  Routine PreActivation() override;
  void Activation() override;
  Routine Cleanup() override;

  // Speaks only of content gliding within a page; moves between pages belong to the snapper and
  // count in IsAtRest.
  Observable<bool> IsScrolling() const override { return is_scrolling_; }
  Observable<bool> IsAtRest() const override;
  void StopScrolling() override;
  Canvas* RootCanvas() const override { return root_canvas_.Get(); }
  std::string GetCurrentUILocation() const override;

  Observable<std::vector<TabDefinition>> TabDefinitions() const override { return tab_definitions_; }
  Observable<int> ActiveTab() const override { return active_tab_; }
  void ActivateTab(const MainScreenDefinition* definition, int tab_index, bool immediate) override;
  // A null definition means that tab_index is used as it is. The target is needed only during the
  // call, so it may be a local of the caller.
  void ActivateTabAndSetContentScrollPosition(const MainScreenDefinition* definition,
                                              const ScrollTargetDefinition* scroll_target, int tab_index,
                                              std::optional<float> content_scroll_position, bool immediate) override;

 private:
  // One laid-out page: what the tab bar is told about it, and the scene object that is shown.
  struct Screen {
    TabDefinition tab;
    Ref<SceneObject> page;
  };

  Routine ConfigureScreens();
  // Those that the configuration allows, and the client has.
  std::vector<Screen> FindScreens(const FrontendConfiguration& config) const;
  std::vector<FrontendConfiguration::Screen> AllScreens() const;
  void LayOutScreens(const FrontendConfiguration& config);
  // Ends when all pages are ready or the time limit has passed, so it cannot hold up the menu for
  // good.
  Routine WaitForScreens();
  bool AreScreensReady() const;
  // Moves only for a first or changed default page, not for each configuration.
  void ShowDefaultScreen(const MenuConfiguration& config);
  void PublishTabs();

  std::string NameOf(int page) const;
  // Gives the fallback for a name that no page has.
  int PageOf(std::string_view scene_name, int otherwise) const;
  void ScrollContent(const SceneObject& page, const ScrollTargetDefinition* target, std::optional<float> position,
                     bool immediate);
  // Takes a way relative to the present position, not a goal.
  Routine GlideContent(Ref<ScrollView> view, float way);
  void ShowLoading(bool is_loading);

  Need<const Clock> clock_{this};
  Need<IGameLogger> logger_{this};
  Need<IAudioService> audio_service_{this};
  Need<IBattleScreenService> battle_screen_service_{this};
  Need<IConfigService> config_service_{this};
  Need<IDialogService> dialog_service_{this};
  Need<IErrorService> error_service_{this};
  Need<IFrontendService> frontend_service_{this};
  Need<ILiveEventService> live_event_service_{this};
  Need<ILoadingCounter> loading_counter_{this};
  Need<INotificationsService, NotificationInboxType::Player> player_inbox_{this};
  Need<ISceneLoader> scene_loader_{this};
  Need<IUILocationService> ui_location_service_{this};
  Need<Layouts> layouts_{this};
  Need<PollingManager> polling_manager_{this};

  Ref<Canvas> root_canvas_;
  Ref<UiContentHost> screens_content_host_;
  Ref<ScrollSnapper> scroll_snapper_;
  Ref<TabControl> tab_control_;
  Ref<SceneObject> operation_indicator_;
  std::vector<Ref<SceneObject>> background_objects_;
  // Every screen the client knows, in scene order. This is a different order and count from
  // screens_, so an index into one doesn't fit the other.
  std::vector<Shared<const MainScreenDefinition>> main_menu_screens_;
  // In seconds. GlideContent divides by it, so it must be above zero.
  float screen_scroller_animation_duration_ = 0.5f;

  // Filled by the subscription in PreActivation and emptied by ConfigureScreens, which may still
  // be waiting for screens when the next one comes.
  CoroQueue<MenuConfiguration> configurations_;
  // In the order of their pages.
  std::vector<Screen> screens_;
  // Empty until the first configuration is handled, then the index of the default page, or -1 if
  // that page is not in the menu.
  std::optional<int> current_default_tab_;
  int rank_ = 0;
  // Has no value until the first layout is done; LayOutScreens takes that as the sign of a first
  // run.
  BehaviourSubject<std::vector<TabDefinition>> tab_definitions_;
  // An index into screens_, set anew when the list changes.
  Property<int> active_tab_{0};
  Property<bool> is_scrolling_{false};
  // The one glide that may run at a time; stopping it doesn't reset is_scrolling_.
  RoutineHandle scrolling_;
  // Cleared by Cleanup, while subscriptions of the component's lifetime go on.
  Subscriptions visit_;
};

}  // namespace OrvikGames::Tamsic
