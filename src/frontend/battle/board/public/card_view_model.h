#pragma once

#include "engine/geometry/vectors.h"
#include "engine/reactive/subject.h"
#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/board/i_card_view_model_locator.h"
#include "frontend/battle/models/card_model.h"

namespace OrvikGames::Tamsic {

class CardInteractionVisualiser;
class LocalisedText;

// A card of the battle, on the board or in the hand. The container of the battle makes a new one for each request.
class CardViewModel final : public Component {
 public:
  static void Describe(Fields<CardViewModel>& fields);
  static void Declare(ComponentRules& rules);

  // Never null; an empty card at first.
  const Shared<const CardModel>& Model() const { return model_; }
  // Draws it at once.
  void SetModel(Shared<const CardModel> model);
  // Plays what has changed, one thing after the other, and ends with the new model.
  Routine TransitionToModel(Shared<const CardModel> new_model, bool process_ready);
  Routine ShowArrival();
  Routine ShowKill();

  // Where others aim at it.
  Vec3 Position() const;
  void SetCardLocator(ICardViewModelLocator* locator) { card_locator_ = locator; }
  // Empty if the template has none.
  Ref<CardInteractionVisualiser> GetInteractionVisualiser() const;

  Observable<Unit> OnClick() const { return on_click_; }
  // For whoever takes the pointer in its place.
  void Click() { on_click_.OnNext({}); }
  void OnPointerDown();
  void OnPointerUp();
  // Whether it takes the pointer itself.
  void EnablePreviewClick(bool enabled);

  // Takes off all that lies on it.
  void ClearEffects();

 private:
  Shared<const CardModel> model_ = std::make_shared<CardModel>();
  ICardViewModelLocator* card_locator_ = nullptr;
  Subject<Unit> on_click_;
};

}  // namespace OrvikGames::Tamsic
