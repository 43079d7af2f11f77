#pragma once

#include "engine/scene/component_type.h"
#include "frontend/battle/board/i_ready_renderer.h"

namespace OrvikGames::Tamsic {

class BattleEvents;
class BattleTeamViewModel;
class ReadyEffectViewModel;
struct TraitVisualDatabase;

// Serves both boards, which it tells of itself.
class ReadyRenderer final : public Component, public IReadyRenderer {
 public:
  static void Describe(Fields<ReadyRenderer>& fields);

  Routine ShowReady(MultiplierChanges changes, int team_index, Ref<SceneObject> source,
                    std::optional<TraitModel> trait) override;
  Routine ShowReady(AttackMultipliersDelta change, int team_index, Ref<CardViewModel> source_card,
                    std::optional<TraitModel> trait) override;
  Routine ShowReady(AttackMultipliersDelta change, int team_index, int source_team_index,
                    std::optional<TraitModel> trait) override;
  Routine ShowSpecialRuleReady(AttackMultipliersDelta change, int team_index, int source_team_index,
                               TraitModel trait) override;
  Routine ShowEndOfRoundReady(AttackMultipliersDelta change, int team_index) override;

 private:
  Ref<BattleTeamViewModel> player_team_view_model_, enemy_team_view_model_;
  Ref<ReadyEffectViewModel> ready_effect_view_model_;
  Ref<BattleEvents> battle_events_;
  Shared<const TraitVisualDatabase> trait_visual_database_;
};

}  // namespace OrvikGames::Tamsic
