/*
 * Shows changes of attack multipliers as lines that run to the boost bars of a team's panel, after
 * which the bars flash. The public methods differ in where the lines begin: at an object of the
 * scene, at a card, at the bars of another team or at the mark of a special rule. Those that draw
 * here pass a Source to DrawLines, which picks between one combined line and one for each type. A
 * card plays its own routine instead, and a boost at the end of a round goes to the battle events.
 */
#include "ready_renderer.h"

#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "frontend/battle/board/battle_team_view_model.h"
#include "frontend/battle/board/card_view_model.h"
#include "frontend/battle/hud/ready_effect_view_model.h"
#include "frontend/battle/visuals/play.h"
#include "frontend/battle/visuals/visual_databases.h"

#include "battle_events.h"

namespace OrvikGames::Tamsic {
namespace {

// Also those by 0: of a bar that is full, one is to see that something wanted to raise it.
MultiplierChanges GetMultiplierChanges(const AttackMultipliersDelta& change) {
  MultiplierChanges changes;
  // A type without a value gets no entry, which is not the same as a change by 0: melee 20 and
  // psychic 0 give two entries, and ranged none.
  if (change.melee) changes.emplace_back(AttackType::Melee, *change.melee);
  if (change.ranged) changes.emplace_back(AttackType::Ranged, *change.ranged);
  if (change.psychic) changes.emplace_back(AttackType::Psychic, *change.psychic);
  return changes;
}

float TotalOf(const MultiplierChanges& changes) {
  float total = 0;
  for (const auto& [type, amount] : changes) total += amount;
  return total;
}

Ref<SceneObject> BarOf(const Ref<TeamPanelViewModel>& panel, AttackType type) {
  return panel->GetBoostBarForAttackType(type).bar_position;
}

}  // namespace

void ReadyRenderer::Describe(Fields<ReadyRenderer>& fields) {
  using Self = ReadyRenderer;
  fields("playerTeamViewModel", &Self::player_team_view_model_)("enemyTeamViewModel", &Self::enemy_team_view_model_);
  fields("readyEffectViewModel", &Self::ready_effect_view_model_)("battleEvents", &Self::battle_events_);
  fields("traitVisualDatabase", &Self::trait_visual_database_);
}

void ReadyRenderer::OnEnable() {
  player_team_view_model_->SetReadyRenderer(this);
  enemy_team_view_model_->SetReadyRenderer(this);
}

// Goes by the models that the boards have at the time of the call. An empty result tells the
// callers that there is nowhere to draw.
Ref<TeamPanelViewModel> ReadyRenderer::PanelOf(int team_index) const {
  for (const Ref<BattleTeamViewModel>& board : {player_team_view_model_, enemy_team_view_model_}) {
    if (board && board->Model()->team_index == team_index) return board->UiPanelViewModel();
  }
  return {};
}

bool ReadyRenderer::ShouldLinesBeCombined(const std::optional<TraitModel>& trait, float change) const {
  if (!trait || trait->id.empty() || !trait_visual_database_) return false;
  const TraitVisualConfig& look = trait_visual_database_->Get(trait->effect_id);
  // A total of 0 counts as a buff, as with melee +10 and ranged -10.
  return change >= 0 ? look.combine_ready_buff_lines : look.combine_ready_debuff_lines;
}

// The parameters are taken by value because the routine goes on after the call has returned;
// references to a caller's temporaries would dangle after the first wait.
Routine ReadyRenderer::DrawLines(MultiplierChanges changes, Source source, int team_index,
                                 std::optional<TraitModel> trait) {
  const Ref<TeamPanelViewModel> target = PanelOf(team_index);
  if (!target) co_return;
  std::vector<RoutineHandle> lines;
  const auto draw = [&](const Ref<SceneObject>& from, const Ref<SceneObject>& to, float amount) {
    // Starts the line without waiting for it and keeps its handle, so that the lines fly together.
    lines.push_back(ready_effect_view_model_->Routines().Start(
        ready_effect_view_model_->PlayEffect(from, source.is_in_ui, to, /*end_in_ui=*/true, amount, trait)));
  };
  const float total = TotalOf(changes);
  // A combined line carries the sum: melee +20 and ranged -5 make one line of 15, in the look of a
  // buff.
  if (ShouldLinesBeCombined(trait, total)) {
    draw(source.bars ? source.bars->GetCombinedBoostBarPosition() : source.point, target->GetCombinedBoostBarPosition(),
         total);
  } else {
    for (const auto& [type, amount] : changes) {
      draw(source.bars ? BarOf(source.bars, type) : source.point, BarOf(target, type), amount);
    }
  }
  // They are already under way, so waiting for one after the other takes as long as the longest of
  // them.
  for (const RoutineHandle& line : lines) co_await line;
  // Goes by the single changes even after a combined line, so each bar that is concerned flashes
  // with its own amount.
  for (const auto& [type, amount] : changes) {
    ready_effect_view_model_->TriggerBarVFX(BarOf(target, type), /*in_ui=*/true, amount);
  }
}

Routine ReadyRenderer::ShowReady(MultiplierChanges changes, int team_index, Ref<SceneObject> source,
                                 std::optional<TraitModel> trait) {
  return DrawLines(std::move(changes), {source, /*is_in_ui=*/false}, team_index, std::move(trait));
}

// It is the card's own routine, and ends with the card.
Routine ReadyRenderer::ShowReady(AttackMultipliersDelta change, int team_index, Ref<CardViewModel> source_card,
                                 std::optional<TraitModel> trait) {
  const RoutineHandle shown =
      Play(source_card, source_card->ShowReady(GetMultiplierChanges(change), team_index, std::move(trait)));
  co_await shown;
}

Routine ReadyRenderer::ShowReady(AttackMultipliersDelta change, int team_index, int source_team_index,
                                 std::optional<TraitModel> trait) {
  const Ref<TeamPanelViewModel> source = PanelOf(source_team_index);
  // Within one team, the lines would run from a bar to itself, so there is nothing to draw.
  if (!source || source_team_index == team_index) return {};
  return DrawLines(GetMultiplierChanges(change), {.bars = source}, team_index, std::move(trait));
}

Routine ReadyRenderer::ShowSpecialRuleReady(AttackMultipliersDelta change, int team_index, int source_team_index,
                                            TraitModel trait) {
  const Ref<TeamPanelViewModel> source = PanelOf(source_team_index);
  if (!source) return {};
  // Here the team may be its own source, since the line begins at the mark of the rule and not at
  // a bar. The mark is part of the panel, which is why is_in_ui keeps its default of true.
  return DrawLines(GetMultiplierChanges(change), {source->SpecialRuleLineTransform()}, team_index, std::move(trait));
}

Routine ReadyRenderer::ShowEndOfRoundReady(AttackMultipliersDelta change, int team_index) {
  const Ref<TeamPanelViewModel> panel = PanelOf(team_index);
  return panel ? battle_events_->HandleEndOfTurnBoost(GetMultiplierChanges(change), panel) : Routine();
}

}  // namespace OrvikGames::Tamsic
