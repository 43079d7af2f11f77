#include "ready_renderer.h"

#include "engine/scene/links.h"
#include "frontend/battle/board/battle_team_view_model.h"
#include "frontend/battle/hud/ready_effect_view_model.h"
#include "frontend/battle/visuals/visual_databases.h"

#include "battle_events.h"

namespace OrvikGames::Tamsic {

void ReadyRenderer::Describe(Fields<ReadyRenderer>& fields) {
  using Self = ReadyRenderer;
  fields("playerTeamViewModel", &Self::player_team_view_model_)("enemyTeamViewModel", &Self::enemy_team_view_model_);
  fields("readyEffectViewModel", &Self::ready_effect_view_model_)("battleEvents", &Self::battle_events_);
  fields("traitVisualDatabase", &Self::trait_visual_database_);
}

Routine ReadyRenderer::ShowReady(MultiplierChanges, int, Ref<SceneObject>, std::optional<TraitModel>) {
  co_return;
}

Routine ReadyRenderer::ShowReady(AttackMultipliersDelta, int, Ref<CardViewModel>, std::optional<TraitModel>) {
  co_return;
}

Routine ReadyRenderer::ShowReady(AttackMultipliersDelta, int, int, std::optional<TraitModel>) {
  co_return;
}

Routine ReadyRenderer::ShowSpecialRuleReady(AttackMultipliersDelta, int, int, TraitModel) {
  co_return;
}

Routine ReadyRenderer::ShowEndOfRoundReady(AttackMultipliersDelta, int) {
  co_return;
}

}  // namespace OrvikGames::Tamsic
