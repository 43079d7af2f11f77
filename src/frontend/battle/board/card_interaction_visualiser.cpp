#include "frontend/battle/board/card_interaction_visualiser.h"

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void CardInteractionVisualiser::Describe(Fields<CardInteractionVisualiser>& /*fields*/) {}

void CardInteractionVisualiser::Declare(ComponentRules& /*rules*/) {}

RoutineHandle CardInteractionVisualiser::ShowAttack(AttackType, std::vector<Vec3>, std::optional<AttackVisualIdModel>) {
  return {};
}

RoutineHandle CardInteractionVisualiser::ShowArrival(Rarity, bool, bool) {
  return {};
}

RoutineHandle CardInteractionVisualiser::ShowAttackPreview(CardAttackDirection) {
  return {};
}

RoutineHandle CardInteractionVisualiser::ShowStatChange(int, std::string_view) {
  return {};
}

RoutineHandle CardInteractionVisualiser::ShowKill(bool, bool) {
  return {};
}

RoutineHandle CardInteractionVisualiser::Shuffle(Vec3, Vec3 to_position) {
  Object().SetWorldPosition(to_position);
  return {};
}

void CardInteractionVisualiser::ResetState() {}

}  // namespace OrvikGames::Tamsic
