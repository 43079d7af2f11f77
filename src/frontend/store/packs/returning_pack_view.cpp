#include "frontend/store/packs/returning_pack_view.h"

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "frontend/store/shop/purchase_store_item.h"
#include "ui/controls/configurable_button.h"
#include "ui/controls/localised_timestamp.h"

namespace OrvikGames::Tamsic {

void ReturningPackView::Describe(Fields<ReturningPackView>& fields) {
  using Self = ReturningPackView;
  fields("countdown", &Self::countdown_)("openButton", &Self::open_button_)("halo", &Self::halo_);
  fields("stateAnimation", &Self::state_animation_)("purchaseComponent", &Self::purchase_component_);
}

// Nothing calls for a press that the tutorial does not allow yet. After a purchase it is the state of the pack that
// decides.
void ReturningPackView::OnStart() {
  open_button_->ButtonInteractable()
      .Subscribe([this](bool can_press) { halo_->SetActive(can_press); })
      .AddTo(Lifetime());
  purchase_component_->PurchaseInProgress().Subscribe([this] { UpdateButton(); }).AddTo(Lifetime());
}

// What has been hidden has stopped to move.
void ReturningPackView::OnEnable() {
  if (state_) state_animation_->SetAnimationStateInstant(*state_, /*force=*/true);
}

void ReturningPackView::CountDownTo(std::optional<Instant> deadline) {
  countdown_->SetTimestampActive(deadline.has_value());
  if (deadline) countdown_->SetTimestamp(*deadline);
  if (!deadline) countdown_->SetInitialTimestamp(0s);
}

void ReturningPackView::ShowState(StateAnimation::State state, bool can_open) {
  state_ ? state_animation_->SetAnimationState(state) : state_animation_->SetAnimationStateInstant(state);
  state_ = state;
  can_open_ = can_open;
  UpdateButton();
}

void ReturningPackView::UpdateButton() {
  open_button_->SetInteractable(can_open_ && !purchase_component_->IsPurchaseInProgress());
}

}  // namespace OrvikGames::Tamsic
