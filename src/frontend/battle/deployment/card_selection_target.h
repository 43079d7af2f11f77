#pragma once

#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/board/card_slot.h"
#include "frontend/battle/deployment/i_card_selection_service.h"

namespace OrvikGames::Tamsic {

class IGameLogger;

// Lies over a slot of the board and takes the cards that are dragged there. A card in the slot makes way for the one
// that is held above it.
class CardSelectionTarget final : public Component, public IPointerHandler {
 public:
  static void Describe(Fields<CardSelectionTarget>& fields);

  // Goes to where the slot lies; null if the board has none.
  void SetSlot(int slot_index, CardSlot* slot);
  void EnableDropZone(bool enable, bool hide_mesh);

 private:
  void OnEnable() override;
  bool Handles(PointerEvent::Kind kind) const override;
  void OnPointer(const PointerEvent& event) override;

  void HandlePointer(bool is_over);
  void HandleDrop(const PointerEvent& event) const;
  // For a card that is dragged above the slot.
  void MakeRoom();

  Need<IGameLogger> logger_{this};
  Need<ICardSelectionService> card_selection_service_{this};
  Ref<SceneObject> drop_zone_;
  // Shown while a card may be put there.
  Ref<SceneObject> highlight_;
  // Within the highlight, while the slot is free.
  Ref<SceneObject> assign_arrow_;
  // While a card would be put there, if the finger were lifted.
  Ref<SceneObject> invitation_;

  int slot_index_ = 0;
  Ref<CardSlot> slot_;
  bool is_free_ = true;
  bool is_pointer_over_ = false, is_hover_active_ = false;
};

}  // namespace OrvikGames::Tamsic
