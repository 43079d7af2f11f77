/*
 * Draws one pack slot from its model: picture, rank, text, time, price and the animation that
 * leads from the state shown before to the new one. A change of the model redraws it, and presses
 * go back through the model's on_open_clicked. The last shown state and highlight are kept here,
 * because the same new state is animated differently depending on where it came from.
 */
#include "frontend/store/packs/gacha_slot_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "foundation/views/state_animations.h"
#include "frontend/store/shop/price_label.h"
#include "game/state/init_operators.h"
#include "ui/controls/localised_timestamp.h"

namespace OrvikGames::Tamsic {
namespace {

// What a press brings. "Open" on a pack that then takes hours would promise too much.
const char* ActionOf(const GachaSlotModel& slot) {
  if (slot.state == GachaSlotState::Locked) return "GACHA_LOCKED";
  const bool has_to_wait = slot.state == GachaSlotState::Awarded || slot.state == GachaSlotState::Unlocked;
  // An unlocked pack with a delay of 3600 says "GACHA_START"; with a delay of 0 it says
  // "GACHA_OPEN", as do those that are already opening or open.
  return has_to_wait && slot.open_delay > 0 ? "GACHA_START" : "GACHA_OPEN";
}

}  // namespace

void GachaSlotViewModel::Describe(Fields<GachaSlotViewModel>& fields) {
  using Self = GachaSlotViewModel;
  fields("packImage", &Self::pack_image_)("descriptionText", &Self::description_text_);
  fields("countdown", &Self::countdown_)("rankText", &Self::rank_text_)("priceLabel", &Self::price_label_);
  fields("priceObject", &Self::price_object_)("openButton", &Self::open_button_);
  fields("stateAnimation", &Self::state_animation_)("awardPosition", &Self::award_position_);
}

void GachaSlotViewModel::OnStart() {
  // Presses count only once the card database and the store are ready.
  const OnlyWhenInitComplete only_when_ready(Object(), InitFlags::CardDatabase | InitFlags::Store,
                                             WhenIncomplete::Ignore);
  Forward(open_button_->Clicked() | only_when_ready, &GachaSlotModel::on_open_clicked);
}

// What has been hidden has stopped to move.
void GachaSlotViewModel::OnEnable() {
  // The view can be enabled before it has a model. With one, it goes straight to its state, since
  // the transition is not to be seen again.
  if (Model()) state_animation_->SetAnimationStateInstant(AnimationFor(*Model()), /*force=*/true);
}

void GachaSlotViewModel::OnModelChanged() {
  const GachaSlotModel& slot = *Model();
  pack_image_->SetAsset(slot.pack_id, AssetType::ShopPackImage, /*hide_if_empty_or_null=*/true);
  rank_text_->SetLocalisedParams({{"Tier", slot.rank}});
  description_text_->SetLocalisedText(ActionOf(slot));
  ShowTime();
  // Only a pack whose time is running shows what it costs to skip the rest.
  if (slot.state == GachaSlotState::Opening) ShowPrice();
  open_button_->SetInteractable(CanBePressed());
  ShowState();
}

// One that does not run says how long the pack takes.
void GachaSlotViewModel::ShowTime() {
  // Both are needed: an open pack still has its countdown, but that time is over.
  const bool runs = Model()->state == GachaSlotState::Opening && Model()->countdown;
  countdown_->SetTimestampActive(runs);
  if (runs) {
    countdown_->SetTimestamp(*Model()->countdown);
  } else {
    countdown_->SetInitialTimestamp(std::chrono::seconds(Model()->open_delay));
  }
}

void GachaSlotViewModel::ShowPrice() {
  const std::optional<Price>& price = Model()->price;
  // Neither a missing price nor one of 0 is shown, and the label then keeps its old text behind
  // the hidden object.
  price_object_->SetActive(price && price->amount > 0);
  if (price && price->amount > 0) StorePriceHelper::SetLabel(*price_label_, "", price);
}

bool GachaSlotViewModel::CanBePressed() const {
  const GachaSlotModel& slot = *Model();
  switch (slot.state) {
    case GachaSlotState::Unlocked:
    case GachaSlotState::Open:
      return true;
    case GachaSlotState::Opening:
      // While the time runs, a press can only offer to skip it, which needs a price.
      return slot.price && slot.price->amount > 0;
    case GachaSlotState::Locked:
      // A locked pack reacts only if skipping is allowed for locked ones as well.
      return slot.can_interact_when_locked;
    default:
      return false;
  }
}

// The first one is there at once.
void GachaSlotViewModel::ShowState() {
  const GachaSlotModel& slot = *Model();
  // Invalid means that nothing has been shown yet, so there is no state to come from.
  if (current_state_ == GachaSlotState::Invalid) {
    state_animation_->SetAnimationStateInstant(AnimationFor(slot));
  } else if (slot.state != current_state_ || slot.ftue != is_highlighted_) {
    // A changed highlight animates too, even if the state is the same. A new model that changes
    // neither, such as one with a lower price, leaves the animation alone.
    state_animation_->SetAnimationState(AnimationFor(slot));
  }
  // These must be set last: AnimationFor() reads current_state_ as the state the slot comes from.
  current_state_ = slot.state;
  is_highlighted_ = slot.ftue;
}

// Picks the clip by the new state and, for Unlocked and Open, by the former one. Locked to Open
// gives LockedToOpen, while Opening to Open gives OpeningToOpen. A highlighted unlocked slot gets
// FTUE wherever it comes from.
StateAnimation::State GachaSlotViewModel::AnimationFor(const GachaSlotModel& slot) const {
  const bool was_locked = current_state_ == GachaSlotState::Locked;
  switch (slot.state) {
    case GachaSlotState::Awarded:
      return GachaSlotAnimState::EmptyToAwarded;
    case GachaSlotState::Unlocked:
      if (slot.ftue) return GachaSlotAnimState::FTUE;
      return was_locked ? GachaSlotAnimState::LockedToUnlocked : GachaSlotAnimState::AwardedToUnlocked;
    case GachaSlotState::Locked:
      return GachaSlotAnimState::AwardedToLocked;
    case GachaSlotState::Opening:
      return GachaSlotAnimState::UnlockedToOpening;
    case GachaSlotState::Open:
      return was_locked ? GachaSlotAnimState::LockedToOpen : GachaSlotAnimState::OpeningToOpen;
    default:
      return GachaSlotAnimState::Empty;
  }
}

}  // namespace OrvikGames::Tamsic
