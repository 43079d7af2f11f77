/*
 * Shows one objective slot and keeps it current as time passes. OnModelChanged fills in the
 * objective and its progress, then follows the clock and lets ShowState redraw what depends on the
 * next objective being due: buttons, layouts and timer. Clicks go to the model's delegate, which
 * chooses between claiming and fetching. When the pool takes the row back, Release ends the
 * waiting and unloads the icon.
 */
#include "objective_slot_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "engine/text/format.h"
#include "foundation/helpers/look_until.h"
#include "foundation/texts/localised_text.h"
#include "ui/controls/localised_countdown.h"
#include "ui/controls/progress_bar.h"

namespace OrvikGames::Tamsic {

void ObjectiveSlotViewModel::Describe(Fields<ObjectiveSlotViewModel>& fields) {
  using Self = ObjectiveSlotViewModel;
  fields("objectiveIcon", &Self::objective_icon_)("titleText", &Self::title_text_);
  fields("descriptionText", &Self::description_text_)("rewardText", &Self::reward_text_);
  fields("progressLayout", &Self::progress_layout_)("progressText", &Self::progress_text_);
  fields("progressBar", &Self::progress_bar_)("objectiveButtons", &Self::objective_buttons_);
  fields("refreshTimer", &Self::refresh_timer_)("refreshTimerText", &Self::refresh_timer_text_);
  fields("claimLayout", &Self::claim_layout_)("claimButtonLayout", &Self::claim_button_layout_);
  fields("claimVFX", &Self::claim_vfx_)("claimableBackgroundImage", &Self::claimable_background_image_);
  fields("backgroundImage", &Self::background_image_)("dismissLayout", &Self::dismiss_layout_);
  fields("refreshingLayout", &Self::refreshing_layout_)("xpLayout", &Self::xp_layout_);
}

void ObjectiveSlotViewModel::OnStart() {
  for (const Ref<Button>& button : objective_buttons_) {
    Forward(button->Clicked(), &ObjectiveSlotModel::on_objective_slot_clicked);
  }
}

// What is due while the player looks on needs no new model.
void ObjectiveSlotViewModel::OnModelChanged() {
  ShowObjective();
  const std::optional<Instant> next = Model()->next_objective_time;
  // Without a time there is still one look, because ShowState has to run once for every model;
  // otherwise the layouts would stay as the previous model left them.
  const Observable<Unit> looks = next ? LookUntil(*next, *clock_) : Return(Unit());
  const auto is_due = [this](Unit) { return Model()->IsDue(clock_->Now()); };
  waiting_.SubscribeTo(looks | Map(is_due) | Distinct(), [this](bool due) { ShowState(due); });
}

void ObjectiveSlotViewModel::Release() {
  // A wait left running would go on changing a row that is back in the pool.
  waiting_.Clear();
  objective_icon_->UnloadResources();
}

void ObjectiveSlotViewModel::ShowObjective() const {
  const ObjectiveSlotModel& slot = *Model();
  if (slot.has_objective) {
    objective_icon_->SetAsset(slot.asset_id, AssetType::ObjectiveIcon);
    title_text_->SetKeyOrText(slot.title);
    description_text_->SetKeyOrText(slot.description);
  } else {
    // Rows are reused, so an empty slot must replace the icon and texts of the objective shown
    // before.
    objective_icon_->SetAsset("", AssetType::ObjectiveIcon, /*hide_if_empty_or_null=*/true);
    title_text_->SetLocalisedText("NO_OBJECTIVE_TITLE");
    description_text_->SetLocalisedText("NO_OBJECTIVE_DESC");
  }
  reward_text_->SetLocalisedText("OBJECTIVES_REWARD_XP", {{"Number", slot.xp_reward}});
  progress_text_->SetUnlocalisedText(Format("{0}/{1}", slot.current_amount, slot.target_amount));
  // Testing for completion first caps the bar and avoids a division by zero: 3 of 5 gives 0.6, 7
  // of 5 gives 1, and the 0 of 0 of an empty slot gives 1, hidden with its layout below.
  progress_bar_->SetProgress(slot.IsComplete() ? 1 : static_cast<float>(slot.current_amount) / slot.target_amount);
  progress_layout_->SetActive(slot.has_objective);
  xp_layout_->SetActive(slot.has_objective);
}

// Claimable wins over due, so a complete objective never shows the dismiss or refreshing layout.
// An incomplete one that is not due has its buttons disabled, and shows the refreshing layout only
// if it has a time to wait for.
void ObjectiveSlotViewModel::ShowState(bool is_due) const {
  const bool is_claimable = Model()->IsClaimable();
  for (const Ref<Button>& button : objective_buttons_) button->SetInteractable(is_claimable || is_due);
  for (const auto& part : {claim_layout_, claim_button_layout_, claim_vfx_, claimable_background_image_}) {
    part->SetActive(is_claimable);
  }
  background_image_->SetActive(!is_claimable);
  dismiss_layout_->SetActive(!is_claimable && is_due);
  refreshing_layout_->SetActive(!is_claimable && !is_due && Model()->next_objective_time);
  ShowTime(is_due);
}

void ObjectiveSlotViewModel::ShowTime(bool is_due) const {
  const ObjectiveSlotModel& slot = *Model();
  refresh_timer_text_->Object().SetActive(slot.next_objective_time.has_value());
  if (!slot.next_objective_time) return;
  // An empty slot holds 0 of 0 and so counts as complete. It shares the "next objective" texts
  // with a finished one, while an objective in progress gets the "refresh" texts.
  const char* const waiting_key = slot.IsComplete() ? "NEXT_OBJECTIVE_AVAILABLE_TIMER" : "REFRESH_AVAILABLE_TIMER";
  const char* const due_key = slot.IsComplete() ? "NEXT_OBJECTIVE_AVAILABLE" : "REFRESH_AVAILABLE";
  refresh_timer_text_->SetLocalisedText(is_due ? due_key : waiting_key);
  refresh_timer_->SetDeadline(*slot.next_objective_time, /*use_network_time=*/false);
}

}  // namespace OrvikGames::Tamsic
