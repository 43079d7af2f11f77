/*
 * Turns a click on the button beside it into a switch of the menu's tab and scroll position.
 * OnStart subscribes to the click and, if a tutorial stage is named, to the player's profile. A
 * click may first close the dialog around the button and choose a tab of the shop; ActivateTab
 * then makes the switch itself.
 */
#include "tab_activator.h"

#include <algorithm>

#include "api/records/player_profile.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "frontend/navigation/i_tab_provider.h"
#include "frontend/navigation/main_screen_definition.h"
#include "frontend/store/shop/shop_views.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {

void TabActivator::Describe(Fields<TabActivator>& fields) {
  using Leads = TabActivator;
  fields("tabDefinition", &Leads::tab_definition_)("tabIndex", &Leads::tab_index_)("subtabId", &Leads::subtab_id_);
  fields("scrollTargetDefinition", &Leads::scroll_target_definition_);
  fields("positionToScrollTo", &Leads::position_to_scroll_to_)("instantSwitch", &Leads::instant_switch_);
  fields("closeDialog", &Leads::close_dialog_)("ftueStageRequired", &Leads::ftue_stage_required_);
}

void TabActivator::OnStart() {
  Button* const button = Object().GetComponent<Button>();
  // Without a button there is nothing to follow, so the profile is not subscribed to either.
  if (!button) return;
  button->Clicked().Subscribe([this] { ActivateTabUsingActivationInfo(); }).AddTo(Lifetime());
  if (ftue_stage_required_.empty()) return;
  const auto follow = [this, button = Ref(*button)](const Shared<const PlayerProfile>& profile) {
    // Checked again with each profile that arrives, so the button opens up as soon as the stage is
    // listed there.
    button->SetInteractable(std::ranges::count(profile->ftue_stages_complete, ftue_stage_required_) > 0);
  };
  game_state_repository_->PlayerProfile().Subscribe(follow).AddTo(Lifetime());
}

// The shop needs a frame to lay out another of its tabs.
void TabActivator::ActivateTabUsingActivationInfo() {
  // Comes before the closing of the dialog: where there are no tabs to lead to, the dialog stays
  // open.
  if (!tab_provider_) return;
  if (close_dialog_) DialogContentRoot::Close(Object(), DialogResult::Abort);
  // Without a subtab, or where no shop screen is present, the switch needs no delay.
  if (subtab_id_.empty() || !shop_screen_view_model_) return ActivateTab();
  shop_screen_view_model_->SwitchSelectedTab(subtab_id_);
  (Return(Unit()) | DelayFrames(1)).Subscribe([this] { ActivateTab(); }).AddTo(Lifetime());
}

void TabActivator::ActivateTab() {
  tab_provider_->ActivateTabAndSetContentScrollPosition(tab_definition_.get(), scroll_target_definition_.get(),
                                                        tab_index_, position_to_scroll_to_, instant_switch_);
}

}  // namespace OrvikGames::Tamsic
