/*
 * Runs the main menu: which screens it has, which is in sight, and how far their content is
 * scrolled. Configurations enter a queue in PreActivation, and ConfigureScreens takes them out one
 * by one, lays out the pages, waits for them, leads to the default page and publishes the tabs.
 * Moves between tabs go through the scroll snapper, whose page is then copied to active_tab_.
 * Pages are plain indices into screens_, so they are translated through scene names whenever that
 * list is replaced. Activation and Cleanup mirror each other for all that lasts one visit.
 */
#include "frontend_controller.h"

#include <algorithm>

#include "engine/controls/scroll_view.h"
#include "engine/layout/layouts.h"
#include "engine/loop/clock.h"
#include "engine/loop/main_loop.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/config/i_config_service.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/i_loading_counter.h"
#include "foundation/scenes/i_scene_loader.h"
#include "foundation/types/scene_names.h"
#include "frontend/contracts/i_live_event_service.h"
#include "frontend/menu/i_battle_screen_service.h"
#include "frontend/navigation/i_ui_location_service.h"
#include "frontend/navigation/main_screen_definition.h"
#include "frontend/navigation/scroll_target.h"
#include "frontend/navigation/waitable_screen.h"
#include "frontend/social/inbox/i_notifications_service.h"
#include "frontend/social/polling_manager.h"
#include "ui/dialogs/i_dialog_service.h"
#include "ui/dialogs/i_frontend_service.h"
#include "ui/dialogs/ui_content.h"
#include "ui/lists/scrolling_content.h"

#include "scroll_snapper.h"
#include "tab_control.h"

namespace OrvikGames::Tamsic {
namespace {

// A screen that is not ready by then is shown as it is.
constexpr Duration longest_wait_for_screens = 5s;

// Stands for a missing default page. It differs from an empty current_default_tab_, which means
// that no configuration has been handled yet.
constexpr int none = -1;

}  // namespace

void FrontendController::Describe(Fields<FrontendController>& fields) {
  using Menu = FrontendController;
  fields("rootCanvas", &Menu::root_canvas_)("screensContentHost", &Menu::screens_content_host_);
  fields("scrollSnapper", &Menu::scroll_snapper_)("tabControl", &Menu::tab_control_);
  fields("operationIndicator", &Menu::operation_indicator_)("backgroundObjects", &Menu::background_objects_);
  fields("mainMenuScreens", &Menu::main_menu_screens_);
  fields("screenScrollerAnimationDuration", &Menu::screen_scroller_animation_duration_);
}

// --- Coming and going

Routine FrontendController::PreActivation() {
  (config_service_->GetConfig<MenuConfiguration>("/") | Distinct())
      .Subscribe([this](const MenuConfiguration& config) { configurations_.Push(config); })
      .AddTo(Lifetime());
  // Started on its own and not awaited, since its loop has no end.
  Routines().Start(ConfigureScreens());
  // Waits for the first list of tabs, which comes once the first layout is done and its default
  // page has been chosen.
  co_await tab_definitions_;
}

void FrontendController::Activation() {
  error_service_->AddContextLog("FrontendController::Activation");
  dialog_service_->Init({.background_objects = background_objects_});
  ui_location_service_->Init(this);
  MainLoop::Current().Clock().SetScale(1);
  // Held by visit_, not by the component's lifetime, so that Cleanup can end it.
  loading_counter_->IsLoading().Subscribe([this](bool is_loading) { ShowLoading(is_loading); }).AddTo(visit_);
  polling_manager_->StartPolling();
  player_inbox_->SetTabProvider(this);
  live_event_service_->SetTabProvider(this);
  battle_screen_service_->ReturnToTraining();
}

Routine FrontendController::Cleanup() {
  dialog_service_->Init({});
  ui_location_service_->Init(nullptr);
  // Cleared before the indicator is hidden; otherwise a late loading value could show it again.
  visit_.Clear();
  ShowLoading(false);
  polling_manager_->StopPolling();
  player_inbox_->SetTabProvider(nullptr);
  live_event_service_->SetTabProvider(nullptr);
  return {};
}

void FrontendController::ShowLoading(bool is_loading) {
  // Only real changes pass, which keeps the start and stop sounds in pairs: a first "not loading"
  // with the indicator already hidden plays nothing.
  if (operation_indicator_->IsActive() == is_loading) return;
  operation_indicator_->SetActive(is_loading);
  audio_service_->TriggerEvent(is_loading ? "network_activity_start" : "network_activity_stop");
  root_canvas_->Object().AddComponent<CanvasGroup>().SetTakesPointer(!is_loading);
}

// --- Which screens there are

Routine FrontendController::ConfigureScreens() {
  for (;;) {
    co_await configurations_;
    // Configurations that arrive during the wait below stay in the queue and are handled in order,
    // none skipped.
    const MenuConfiguration config = configurations_.Pop();
    LayOutScreens(config.frontend);
    co_await WaitForScreens();
    ShowDefaultScreen(config);
    // Comes last so that on the first round nobody sees the tabs before the default page is in
    // place. On later rounds LayOutScreens has published them already.
    PublishTabs();
  }
}

std::vector<FrontendConfiguration::Screen> FrontendController::AllScreens() const {
  std::vector<FrontendConfiguration::Screen> all;
  // Stands in for a configuration without a list, with each screen enabled.
  for (const auto& definition : main_menu_screens_) all.push_back({.enabled = true, .id = definition->scene_name});
  return all;
}

auto FrontendController::FindScreens(const FrontendConfiguration& config) const -> std::vector<Screen> {
  std::vector<Screen> screens;
  for (const auto& [enabled, id, not_interactable] : config.screens ? *config.screens : AllScreens()) {
    // The clan switch wins over an entry that enables the screen.
    if (!enabled || (config.disable_clans_screen && id == MenuSceneName::guild_screen)) continue;
    // A screen needs both a definition and loaded content. One without either is logged and left
    // out, and the pages after it move up by one.
    const auto definition = std::ranges::find(main_menu_screens_, id, &MainScreenDefinition::scene_name);
    const UiContentRoot* const page = frontend_service_->GetLoadedContentInHostById(id, *screens_content_host_);
    if (page && definition != main_menu_screens_.end()) {
      screens.push_back({{*definition, !not_interactable}, Ref(page->Object())});
    } else {
      logger_->ErrorFormat("FrontendController::FindScreens - The menu has no screen '{0}'.", id);
    }
  }
  return screens;
}

// What is in sight stays there, on whatever page that is now.
void FrontendController::LayOutScreens(const FrontendConfiguration& config) {
  // Names are taken while screens_ still holds the old list. If the shop was page 2 and a screen
  // before it goes, its name leads to page 1 afterwards.
  const std::string shown = NameOf(scroll_snapper_->Page().Value()), active = NameOf(active_tab_.Value());
  screens_ = FindScreens(config);
  for (const UiContentRoot* const root : frontend_service_->GetContentRoots(*screens_content_host_)) {
    // Pages that are loaded but not in the new list are switched off.
    root->Object().SetActive(std::ranges::count(screens_, Ref(root->Object()), &Screen::page) > 0);
  }
  std::vector<MenuPage> pages;
  for (const Screen& screen : screens_) pages.push_back({screen.page, !screen.tab.is_interactable});
  scroll_snapper_->SetPages(std::move(pages));
  // On the first layout nothing has been in sight yet, so ShowDefaultScreen picks the page.
  if (!tab_definitions_.HasValue()) return;
  // If the screen in sight is gone, the default page takes its place, and page 0 if that is
  // missing too.
  const int page = PageOf(shown, PageOf(config.default_screen, 0));
  if (page != scroll_snapper_->Page().Value()) scroll_snapper_->MoveTo(page, true);
  // Looked up apart from the page in sight, since the two can differ while the snapper moves.
  active_tab_.Set(PageOf(active, page));
  PublishTabs();  // before the wait for the screens, since the old ones would name other pages
}

Routine FrontendController::WaitForScreens() {
  // Real time is used, so the limit doesn't depend on the game clock's scale.
  const Duration latest = clock_->Time(ClockKind::Real) + longest_wait_for_screens;
  co_await Until([this, latest] { return AreScreensReady() || clock_->Time(ClockKind::Real) >= latest; });
  // Reached after the time limit as well; the layout then goes on with the unready screen.
  if (!AreScreensReady()) logger_->Error("FrontendController::WaitForScreens - A screen does not get ready.");
}

bool FrontendController::AreScreensReady() const {
  return std::ranges::all_of(screens_, [](const Screen& screen) {
    const WaitableScreen* const waits = screen.page->GetComponent<WaitableScreen>();
    // A page without a WaitableScreen counts as ready.
    return !waits || waits->IsReady();
  });
}

// The player is led there at the start, and when the configuration comes to name another page. With a new rank it only
// forgets where his last battle was begun, which is no reason to leave what he is looking at.
void FrontendController::ShowDefaultScreen(const MenuConfiguration& config) {
  int page = PageOf(config.frontend.default_screen, none);
  // The first configuration is no new rank, even if it changes rank_ from 0 to 12, because no
  // default has been stored yet.
  const bool is_new_rank = std::exchange(rank_, config.rank) != config.rank && current_default_tab_;
  // The exchange stores the page before either test returns. A default that changes together with
  // the rank is thus remembered but not followed, and the next configuration with the same default
  // won't move the player either.
  if (std::exchange(current_default_tab_, page) == page || is_new_rank) return;
  const auto is_first = [](const Screen& screen) { return screen.tab.definition->activate_on_load; };
  const auto first = std::ranges::find_if(screens_, is_first);
  // Without a default page, the first screen marked activate_on_load is taken. If there is none,
  // the menu stays where it is.
  if (page == none && first != screens_.end()) page = static_cast<int>(first - screens_.begin());
  if (page != none) {
    const MainScreenDefinition& screen = *screens_[page].tab.definition;
    // A screen's ftue target goes before its ordinary one.
    const auto& target =
        screen.ftue_scroll_target_definition ? screen.ftue_scroll_target_definition : screen.scroll_target_definition;
    ActivateTabAndSetContentScrollPosition(nullptr, target.get(), page, {}, true);
  }
  battle_screen_service_->ScrollToInitialScreen(true);
}

void FrontendController::PublishTabs() {
  std::vector<TabDefinition> tabs;
  for (const Screen& screen : screens_) tabs.push_back(screen.tab);
  // The first list is sent even when empty, since PreActivation waits for it. After that an equal
  // list is held back, so followers hear only of changes.
  if (!tab_definitions_.HasValue() || tab_definitions_.Value() != tabs) tab_definitions_.OnNext(std::move(tabs));
}

// --- From one to another

std::string FrontendController::NameOf(int page) const {
  // The page must not be negative. One past the end has an empty name, which covers the time
  // before the first layout.
  return page < std::ssize(screens_) ? screens_[page].tab.definition->scene_name : "";
}

int FrontendController::PageOf(std::string_view scene_name, int otherwise) const {
  for (int page = 0; page < std::ssize(screens_); ++page) {
    if (NameOf(page) == scene_name) return page;
  }
  return otherwise;
}

void FrontendController::ActivateTab(const MainScreenDefinition* definition, int tab_index, bool immediate) {
  // The definition goes before the index; the index serves only if there is no definition or its
  // screen is not in the menu.
  const int page = definition ? PageOf(definition->scene_name, tab_index) : tab_index;
  scroll_snapper_->MoveTo(page, immediate);
  // Read back from the snapper, so that active_tab_ holds the page it has settled on and not
  // merely the one asked for.
  const int active = scroll_snapper_->Page().Value();
  if (active == active_tab_.Value()) return;
  // Reported before the property is set, and so before its followers react to the new tab.
  tab_control_->TriggerTabChangedTelemetry(active);
  active_tab_.Set(active);
}

void FrontendController::ActivateTabAndSetContentScrollPosition(const MainScreenDefinition* definition,
                                                                const ScrollTargetDefinition* scroll_target,
                                                                int tab_index,
                                                                std::optional<float> content_scroll_position,
                                                                bool immediate) {
  const int page = definition ? PageOf(definition->scene_name, tab_index) : tab_index;
  // An index out of range skips the scrolling but is still passed to ActivateTab.
  if (page >= 0 && page < std::ssize(screens_)) {
    ScrollContent(*screens_[page].page, scroll_target, content_scroll_position, immediate);
  }
  ActivateTab(nullptr, page, immediate);
}

void FrontendController::ScrollContent(const SceneObject& page, const ScrollTargetDefinition* target,
                                       std::optional<float> position, bool immediate) {
  layouts_->Run();  // the screen may have just appeared
  for (const ScrollTarget* const place : page.FindAllBelow<ScrollTarget>()) {
    // Targets are matched by address, not by content. A match replaces the position that was
    // passed in.
    if (target && place->Definition() == target) position = place->GetScrollPosition();
  }
  IPlaceFinder* const finder = page.FindBelow<IPlaceFinder>();
  // A place that the finder turns up overrides both the position passed in and any matching
  // target.
  const auto found = finder && target ? finder->TurnTo(*target) : std::nullopt;
  if (found) position = found;
  ScrollView* const view = page.FindBelow<ScrollView>();
  const ScrollingContent* const content = page.FindBelow<ScrollingContent>();
  if (!position || !view || !content) return;
  // An earlier glide must end first, or two routines would push the same content.
  scrolling_.Stop();
  is_scrolling_.Set(!immediate);
  // Counted from the top, wherever its anchors are.
  const float hidden = std::max(content->Object().GetRect().size.y - view->Viewport().GetRect().size.y, 0.f);
  // The normalised position is 1 at the top. With content 1500 high in a viewport of 600, 900 are
  // hidden; at 0.75 the view has scrolled 225. A wish for 1000 is cut to 900, so the way is 675.
  const float scrolled = (1 - view->NormalisedPosition(Axis::Vertical)) * hidden;
  const float way = std::clamp(*position, 0.f, hidden) - scrolled;
  if (immediate) return view->SetContentPosition(view->ContentPosition() + Vec2{0, way});
  scrolling_ = Routines().Start(GlideContent(Ref(*view), way));
}

Observable<bool> FrontendController::IsAtRest() const {
  // At rest means that none of the five is true: loading screen, dialog, scrolling, snapping or
  // dragging.
  const auto none = [](auto... reasons) { return !(reasons || ...); };
  return CombineLatest(scene_loader_->LoadingScreenShown(), dialog_service_->DialogVisible(), IsScrolling(),
                       scroll_snapper_->IsSnapping(), scroll_snapper_->IsDragging(), none) |
         Distinct();
}

void FrontendController::StopScrolling() {
  scrolling_.Stop();
  // A stopped glide never reaches its own last line, so the flag is cleared here.
  is_scrolling_.Set(false);
}

Routine FrontendController::GlideContent(Ref<ScrollView> view, float way) {
  float moved = 0;
  // The link is tested on every round, so the glide ends if the view disappears.
  for (float time = 0; time < 1 && view;) {
    // Time runs from 0 to 1 over the whole glide: with a duration of 0.5 s, a frame of 0.1 s adds
    // 0.2.
    time += static_cast<float>(clock_->FrameSeconds(ClockKind::Real)) / screen_scroller_animation_duration_;
    // Eases in and out. For a way of 400, t = 0.25 gives 62.5 and t = 0.5 gives 200. The cap at 1
    // makes the last step end exactly at the full way.
    const float t = std::min(time, 1.f), next = way * t * t * (3 - 2 * t);
    // Stops the view's own movement, which would otherwise add to the glide.
    view->StopMovement();
    // Adds only the difference since the last frame, here 200 - 62.5 = 137.5, so content shifted
    // by something else in between is not pulled back.
    view->SetContentPosition(view->ContentPosition() + Vec2{0, next - std::exchange(moved, next)});
    co_await NextFrame();
  }
  is_scrolling_.Set(false);
}

// By the list of all screens, also where the configuration leaves some out: reports have always counted like that.
std::string FrontendController::GetCurrentUILocation() const {
  const int active = active_tab_.Value();
  std::string location = active < std::ssize(main_menu_screens_) ? main_menu_screens_[active]->scene_name : "";
  // Open dialogs follow the screen, joined by dots: dialogs A and B over screen S give "S.A.B".
  for (const std::string& dialog : dialog_service_->GetDialogStackSceneNames()) location += "." + dialog;
  return location;
}

}  // namespace OrvikGames::Tamsic
