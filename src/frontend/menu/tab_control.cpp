/*
 * Builds a button for each tab definition and keeps its mark and badge up to date. New definitions
 * replace all buttons, a new page of the scroll snapper moves the mark, and the counts of several
 * services feed the badges. These changes go into a tab's shared model, which is then given to its
 * view again. A click goes to the tab provider, not straight to the snapper.
 */
#include "tab_control.h"

#include "api/i_live_events_api.h"
#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/format.h"
#include "foundation/config/switches.h"
#include "foundation/types/scene_names.h"
#include "frontend/cards/collection/i_collection_service.h"
#include "frontend/clans/chat/i_clan_chat_service.h"
#include "frontend/contracts/i_live_event_service.h"
#include "frontend/navigation/main_screen_definition.h"
#include "frontend/navigation/ui_interaction_tracking.h"
#include "frontend/social/inbox/i_notifications_service.h"
#include "frontend/store/shop/i_store_service.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/i_dialog_service.h"

#include "scroll_snapper.h"
#include "tab_control_data_provider.h"
#include "tab_view_model.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr int greatest_badge = 999;

// The shop says only that there is something new.
std::string BadgeText(std::string_view screen, int count) {
  // Nothing for zero or less. For other screens than the shop, 999 is still written out, and 1000
  // becomes "999+".
  if (count <= 0) return "";
  if (screen == MenuSceneName::shop_screen) return " ";
  return count > greatest_badge ? Format("{0}+", greatest_badge) : ToText(count);
}

}  // namespace

void TabControl::Describe(Fields<TabControl>& fields) {
  fields("tabsContainer", &TabControl::tabs_container_);
}

void TabControl::OnStart() {
  tab_provider_->TabDefinitions()
      .Subscribe([this](const std::vector<TabDefinition>& definitions) { CreateButtons(definitions); })
      .AddTo(Lifetime());
  dialog_service_->DialogVisible()
      .Subscribe([this](bool is_visible) { is_dialog_visible_ = is_visible; })
      .AddTo(Lifetime());
  // Subscribed after the definitions, so that buttons made at once are there to be marked. Those
  // made later read the current page in CreateButton.
  scroll_snapper_->Page().Subscribe([this](int page) { Mark(page); }).AddTo(Lifetime());
}

void TabControl::CreateButtons(const std::vector<TabDefinition>& definitions) {
  // The badge subscriptions hold the old views, so they end before those views are destroyed.
  badges_.Clear();
  // The exchange leaves tabs_ empty before the new buttons are made, for CreateButton takes its
  // index from the size.
  for (const Tab& tab : std::exchange(tabs_, {})) tab.view->Object().Destroy();
  for (const TabDefinition& definition : definitions) tabs_.push_back(CreateButton(definition));
}

auto TabControl::CreateButton(const TabDefinition& definition) -> Tab {
  const Shared<const MainScreenDefinition> screen = definition.definition;
  SceneObject& object = tabs_container_->AddCopy(*screen->tab_prefab);
  object.SetName(screen->scene_name);
  const auto model = std::make_shared<TabModel>();
  // The tab is not yet in tabs_, so the size is the index it will get: with two tabs there, this
  // is number 2, the third.
  model->active = std::ssize(tabs_) == scroll_snapper_->Page().Value();
  // Holds until the next Mark, which sets it to false for all tabs.
  model->instant = true;
  model->title = screen->screen_title;
  model->interactable = definition.is_interactable;
  // The closure shares the definition, so the reference handed to Open stays valid as long as the
  // closure lives.
  model->on_tab_clicked = [this, screen] { Open(*screen); };
  const Tab tab = {Ref(object.GetComponent<TabViewModel>()), model};
  tab.view->SetModel(model);
  // Follows SetModel, as a count that arrives at once already goes to the view through ShowBadge.
  GetTabCTAValue(screen->scene_name)
      .Subscribe([tab, screen](int count) { ShowBadge(tab, screen->scene_name, count); })
      .AddTo(badges_);
  return tab;
}

void TabControl::Mark(int page) {
  for (int i = 0; i < std::ssize(tabs_); ++i) {
    tabs_[i].model->active = i == page;
    tabs_[i].model->instant = false;
    tabs_[i].view->SetModel(tabs_[i].model);
  }
}

Observable<int> TabControl::GetTabCTAValue(const std::string& screen) const {
  if (screen == MenuSceneName::shop_screen) return store_service_->TabCTAValue();
  if (screen == MenuSceneName::collection_screen) return collection_service_->TabCTAValue();
  if (screen == MenuSceneName::battle_screen) return PlayerInboxCTAValue();
  if (screen == MenuSceneName::campaign_screen) return live_event_service_->TabCTAValue();
  // Other screens get a stream that never yields, so ShowBadge is not called for them and their
  // badge text stays as the model made it.
  if (screen != MenuSceneName::guild_screen) return Never<int>();
  // The streams are combined, so a change in one gives a new sum: 2 entries and 3 unread messages
  // make 5, and 0 once clans are switched off.
  const auto count = [](int entries, int unread, bool has_clans) { return has_clans ? entries + unread : 0; };
  return CombineLatest(clan_inbox_->TabCTAValue(), clan_chat_service_->TabCTAValue(),
                       IsSwitchedOn(*config_, "/clans/isEnabled"), count);
}

// The way to the inbox is the player's profile, which the tutorial opens to him.
Observable<int> TabControl::PlayerInboxCTAValue() const {
  const auto count = [](int entries, bool has_profiles, bool is_open) { return has_profiles && is_open ? entries : 0; };
  return CombineLatest(player_inbox_->TabCTAValue(), IsSwitchedOn(*config_, "/profiles/isEnabled"),
                       IsSwitchedOn(*config_, "/profiles/profileViewUnlocked"), count);
}

void TabControl::ShowBadge(const Tab& tab, const std::string& screen, int count) {
  const auto reported = tab.view->Object().GetComponent<TabControlDataProvider>();
  // Gets the plain count, not the badge text: 1200 is reported as 1200, though the badge says
  // "999+".
  if (reported) reported->InitialiseTrackingData(count);
  // This copy of the tab shares its model with the one in tabs_, so the text is kept when Mark
  // passes the model on again.
  tab.model->badge_text = BadgeText(screen, count);
  tab.view->SetModel(tab.model);
}

void TabControl::Open(const MainScreenDefinition& screen) {
  // While a dialog is visible, clicks on the tabs are ignored.
  if (is_dialog_visible_) return;
  tab_provider_->ActivateTabAndSetContentScrollPosition(&screen, screen.scroll_target_definition.get(), 0, {}, false);
  if (screen.scene_name == MenuSceneName::campaign_screen) MarkLiveEventsSeen();
}

void TabControl::MarkLiveEventsSeen() {
  const std::vector<std::string> ids = live_event_service_->GetCTAEventsIDs();
  // With nothing new to mark, both the call and the refresh of the profile are spared.
  if (ids.empty()) return;
  // Runs on the result of the marking call, so the profile is fetched after the backend has
  // answered.
  const auto refresh = [this](Unit) { return game_state_repository_->RefreshPlayerProfile(); };
  (tamsic_api_->LiveEvents().MarkLiveEventSeen(ids) | FlatMap(refresh)).Subscribe().AddTo(Lifetime());
}

void TabControl::TriggerTabChangedTelemetry(int tab_index) {
  // The index comes from the caller and may lie outside the bar: with five tabs, only 0 to 4 pass.
  // A tab without a tracking component sends nothing.
  if (tab_index < 0 || tab_index >= std::ssize(tabs_)) return;
  UiInteractionTracking* const tracking = tabs_[tab_index].view->Object().GetComponent<UiInteractionTracking>();
  if (tracking) tracking->SendTrackingEvent();
}

}  // namespace OrvikGames::Tamsic
