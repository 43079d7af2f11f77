/*
 * Takes cards that are dropped on a slot of the board, and passes clicks and presses on to the
 * card there. The pointer, the slots and the dragged card can change in any order, so each change
 * leads to MakeRoom, which looks at all three again. It invites a drop on a free slot, or asks the
 * service to shuffle the card away. SetSlot belongs before enabling, so that the right slot is
 * followed from the start.
 */
#include "card_selection_target.h"

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/logging/i_game_logger.h"

#include "card_selection_source.h"

namespace OrvikGames::Tamsic {

using Kind = PointerEvent::Kind;

void CardSelectionTarget::Describe(Fields<CardSelectionTarget>& fields) {
  using Self = CardSelectionTarget;
  fields("dropZone", &Self::drop_zone_)("highlight", &Self::highlight_);
  fields("assignArrow", &Self::assign_arrow_)("invitation", &Self::invitation_);
}

void CardSelectionTarget::SetSlot(int slot_index, CardSlot* slot) {
  slot_index_ = slot_index;
  slot_ = slot;
  if (slot) Object().SetWorldPose(slot->Object().ToWorld().ToPose());
}

void CardSelectionTarget::EnableDropZone(bool enable, bool hide_mesh) {
  drop_zone_->SetActive(enable);
  highlight_->SetActive(enable && !hide_mesh);
}

void CardSelectionTarget::OnEnable() {
  // Forgets a pointer or a hover from an earlier enabled period before the subscriptions run
  // MakeRoom.
  HandlePointer(/*is_over=*/false);
  const auto follow_slot = [this](const ICardSelectionService::Slots& slots) {
    is_free_ = slots[slot_index_] == ICardSelectionService::free_slot;
    assign_arrow_->SetActive(is_free_);
    MakeRoom();
  };
  card_selection_service_->DeployedCards().Subscribe(follow_slot).AddTo(EnablePeriod());
  // A quick finger is above the slot before its card counts as dragged.
  card_selection_service_->DraggedObjectObservable().Subscribe([this] { MakeRoom(); }).AddTo(EnablePeriod());
}

bool CardSelectionTarget::Handles(Kind kind) const {
  return kind == Kind::Enter || kind == Kind::Exit || kind == Kind::Drop || kind == Kind::Click || kind == Kind::Down ||
         kind == Kind::Up;
}

void CardSelectionTarget::OnPointer(const PointerEvent& event) {
  const Ref<CardViewModel> card = slot_->Object().FindBelow<CardViewModel>();
  switch (event.kind) {
    case Kind::Enter:
      return HandlePointer(/*is_over=*/true);
    case Kind::Exit:
      return HandlePointer(/*is_over=*/false);
    case Kind::Drop:
      return HandleDrop(event);
    case Kind::Click:
      return card->Click();
    case Kind::Down:
      return card->OnPointerDown();
    // Just Up is left, as Handles lets no other kind through.
    default:
      return card->OnPointerUp();
  }
}

void CardSelectionTarget::HandlePointer(bool is_over) {
  is_pointer_over_ = is_over;
  is_hover_active_ = false;
  MakeRoom();
}

void CardSelectionTarget::MakeRoom() {
  const Ref<CardSelectionSource> dragged = card_selection_service_->DragObject();
  const bool is_hovered = is_pointer_over_ && dragged;
  invitation_->SetActive(is_hovered && is_free_);
  if (!is_hovered || is_free_ || is_hover_active_) return;
  // Set before Shuffle, which publishes the slots and so comes back here through follow_slot. It
  // also keeps a visit of the pointer to one shuffle, until HandlePointer clears it.
  is_hover_active_ = true;
  // The card yields away from the dragged one: a slot at x = 3 and a dragged card at x = 1 give
  // Right.
  const bool is_to_the_right = Object().WorldPosition().x > dragged->Object().WorldPosition().x;
  logger_->InfoFormat("CardSelectionTarget.HandlePointerEnter() - ({0}) - Move card out of slot {1}, dir. hint: {2}",
                      Object().Name(), slot_index_, is_to_the_right ? "Right" : "Left");
  card_selection_service_->Shuffle({slot_index_, is_to_the_right ? ShuffleDirection::Right : ShuffleDirection::Left});
}

void CardSelectionTarget::HandleDrop(const PointerEvent& event) const {
  const CardSelectionSource* const source = event.pressed->GetComponent<CardSelectionSource>();
  // Release must have come before the drop, as it turns Dragged into LetGo. A card that was merely
  // pressed is not assigned.
  if (!source || !source->CanBeDropped()) return;
  if (!slot_) {
    return logger_->ErrorFormat("Unable to handle card drop. Add a CardSlot component to {0}", Object().Name());
  }
  card_selection_service_->AssignCardToSlot(slot_index_, source->CardIndex());
}

}  // namespace OrvikGames::Tamsic
