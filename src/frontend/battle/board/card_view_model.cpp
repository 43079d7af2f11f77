#include "frontend/battle/board/card_view_model.h"

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "frontend/battle/board/card_interaction_visualiser.h"

namespace OrvikGames::Tamsic {

void CardViewModel::Describe(Fields<CardViewModel>& /*fields*/) {}

void CardViewModel::Declare(ComponentRules& /*rules*/) {}

void CardViewModel::SetModel(Shared<const CardModel> model) {
  model_ = std::move(model);
}

Routine CardViewModel::TransitionToModel(Shared<const CardModel> new_model, bool /*process_ready*/) {
  SetModel(std::move(new_model));
  co_return;
}

Routine CardViewModel::ShowArrival() {
  return {};
}

Routine CardViewModel::ShowKill() {
  return {};
}

Ref<CardInteractionVisualiser> CardViewModel::GetInteractionVisualiser() const {
  return Object().GetComponent<CardInteractionVisualiser>();
}

Vec3 CardViewModel::Position() const {
  return Object().WorldPosition();
}

void CardViewModel::OnPointerDown() {}

void CardViewModel::OnPointerUp() {}

void CardViewModel::EnablePreviewClick(bool /*enabled*/) {}

void CardViewModel::ClearEffects() {}

}  // namespace OrvikGames::Tamsic
