#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/routines/routine_runner.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/models/card_model.h"

namespace OrvikGames::Tamsic {

// Moves a card of the battle: it arrives, hops, strikes, is hit and dies. Each of these begins at once, and ends when
// the next thing may begin.
class CardInteractionVisualiser final : public Component {
 public:
  static void Describe(Fields<CardInteractionVisualiser>& fields);
  static void Declare(ComponentRules& rules);

  // At these places of the world.
  RoutineHandle ShowAttack(AttackType attack_type, std::vector<Vec3> target_positions,
                           std::optional<AttackVisualIdModel> visual_id);
  RoutineHandle ShowArrival(Rarity rarity, bool is_warlord, bool is_player);
  RoutineHandle ShowAttackPreview(CardAttackDirection direction);
  // Only of "wounds" there is something to see.
  RoutineHandle ShowStatChange(int change, std::string_view stat);
  RoutineHandle ShowKill(bool is_warlord, bool is_player);
  // Hops from one slot to another.
  RoutineHandle Shuffle(Vec3 from_position, Vec3 to_position);
  // As if nothing had ever happened to it.
  void ResetState();
};

}  // namespace OrvikGames::Tamsic
