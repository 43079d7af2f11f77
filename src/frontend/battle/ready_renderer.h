#pragma once

#include "engine/scene/component_type.h"
#include "frontend/battle/board/i_ready_renderer.h"

namespace OrvikGames::Tamsic {

class BattleEvents;
class BattleTeamViewModel;
class ReadyEffectViewModel;
class TeamPanelViewModel;
struct TraitVisualDatabase;

// Serves both boards, which it tells of itself. Of a team without a board, nothing is shown.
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
  // Where lines begin: at one point, or each at its own bar of a panel.
  struct Source {
    Ref<SceneObject> point;
    bool is_in_ui = true;
    Ref<TeamPanelViewModel> bars = {};
  };

  void OnEnable() override;

  Ref<TeamPanelViewModel> PanelOf(int team_index) const;
  bool ShouldLinesBeCombined(const std::optional<TraitModel>& trait, float change) const;
  // All at the same time. Then the bars flash.
  Routine DrawLines(MultiplierChanges changes, Source source, int team_index, std::optional<TraitModel> trait);

  Ref<BattleTeamViewModel> player_team_view_model_, enemy_team_view_model_;
  Ref<ReadyEffectViewModel> ready_effect_view_model_;
  Ref<BattleEvents> battle_events_;
  Shared<const TraitVisualDatabase> trait_visual_database_;
};

}  // namespace OrvikGames::Tamsic
