/*
 * Draws the controls of the visual test tool and turns pressed buttons into calls on it. Each
 * drawing reads the cards of both teams anew and sets the source card and the targets, which the
 * sections after it use; they must therefore come last. If there are no cards, nothing is drawn.
 * The choices themselves are kept between drawings, as indexes or names.
 */
#include "visual_tool_panel.h"

#include <iterator>

#include "engine/scene/scene_object.h"
#include "frontend/battle/visuals/visual_databases.h"
#include "game/state/i_game_state_service.h"

namespace OrvikGames::Tamsic {
namespace {

// Relies on the effects being numbered from 0 without gaps, with invalid after the last. The place
// of a name is then the value of its effect, which ShowStatusEffects uses for its cast.
std::vector<std::string> NamesOfStatusEffects() {
  std::vector<std::string> names;
  for (int i = 0; i < static_cast<int>(StatusEffect::invalid); ++i)
    names.push_back(NameOf(static_cast<StatusEffect>(i)));
  return names;
}

}  // namespace

void VisualToolPanel::Describe(Fields<VisualToolPanel>& fields) {
  using Self = VisualToolPanel;
  fields("traitVisualDatabase", &Self::trait_visual_database_);
  fields("attackBarEffectVisualDatabase", &Self::attack_bar_effect_visual_database_);
  fields("battleEffectVisualDatabase", &Self::battle_effect_visual_database_);
}

void VisualToolPanel::OnGui(DevGui& gui) {
  TraitVisualTestTool& tool = *Object().GetComponent<TraitVisualTestTool>();
  const TraitVisualTestTool::Cards own = tool.PlayerCards(), enemies = tool.EnemyCards();
  TraitVisualTestTool::Cards all = own;
  all.insert(all.end(), enemies.begin(), enemies.end());
  if (all.empty()) return;

  // The labels follow the order of all, own cards first: with three on each side, index 3 is
  // "enemy 1".
  card_.Show(gui, "Card", {"own 1", "own 2", "own 3", "enemy 1", "enemy 2", "enemy 3"});
  // The remainder keeps the index in range when there are fewer cards than labels: with four
  // cards, index 5 picks the one at 1.
  source_ = all[card_.index % all.size()];
  targets_.Show(gui, "Targets", {"enemies", "own cards", "all", "none"});
  // Must keep the order of the labels above; the empty list at the end is "none".
  const TraitVisualTestTool::Cards targets[] = {enemies, own, all, {}};
  target_cards_ = targets[targets_.index];

  ShowTraits(gui, tool);
  ShowStatusEffects(gui, tool);
  ShowFigures(gui, tool);
  ShowField(gui, tool);
  if (gui.Button("To the menu")) game_state_->StartFrontend();
}

void VisualToolPanel::ShowTraits(DevGui& gui, TraitVisualTestTool& tool) {
  const std::string trait = trait_.Show(gui, "Trait", trait_visual_database_->Ids());
  if (gui.Button("Fire")) tool.RunTraitVisual(source_, trait, target_cards_);
  gui.SameLine();
  // The button comes first in the condition so that it is drawn even without targets. The line
  // goes to the first target only.
  if (gui.Button("Line") && !target_cards_.empty()) {
    tool.RunTraitLine(source_, target_cards_.front(), trait_visual_database_->Get(trait));
  }
  gui.SameLine();
  // The rule is played for the side of the source card, whichever of its cards is chosen.
  if (gui.Button("Rule")) tool.RunSpecialRuleVisual(source_->Model()->is_player_team, trait, target_cards_);
  gui.SameLine();
  if (gui.Button("Outflank")) tool.PlayOutflankAnim(source_, trait);
}

void VisualToolPanel::ShowStatusEffects(DevGui& gui, TraitVisualTestTool& tool) {
  static const std::vector<std::string> names = NamesOfStatusEffects();
  status_effect_.Show(gui, "Status", names);
  const auto effect = static_cast<StatusEffect>(status_effect_.index);
  if (gui.Button("Begin")) tool.SetStatusEffectValue(source_, effect, 1);
  gui.SameLine();
  if (gui.Button("Act")) tool.PlayStatusEffectActivateAnim(source_, effect, target_cards_);
  gui.SameLine();
  if (gui.Button("End")) tool.SetStatusEffectValue(source_, effect, 0);
  gui.SameLine();
  if (gui.Button("End all")) tool.ClearAllStatusEffects(source_);
}

void VisualToolPanel::ShowFigures(DevGui& gui, TraitVisualTestTool& tool) {
  if (gui.Button("Wounds -7")) tool.PlayStatChangeAnim(source_, -7, {}, {}, {});
  gui.SameLine();
  if (gui.Button("Wounds +5")) tool.PlayStatChangeAnim(source_, 5, {}, {}, {});
  gui.SameLine();
  if (gui.Button("Attacks +3")) tool.PlayStatChangeAnim(source_, {}, 3, 3, 3);
}

void VisualToolPanel::ShowField(DevGui& gui, TraitVisualTestTool& tool) {
  const std::string bar_effect = bar_effect_.Show(gui, "Bars", attack_bar_effect_visual_database_->Ids());
  // The endings after ## keep these labels different from the plain "Begin" and "End" of the
  // status effects.
  if (gui.Button("Begin##bars")) {
    tool.RunAttackBarEffectVisual({std::begin(all_attack_types), std::end(all_attack_types)}, bar_effect);
  }
  gui.SameLine();
  if (gui.Button("End##bars")) tool.StopAttackBarEffects();
  const std::string battle_effect = battle_effect_.Show(gui, "Field", battle_effect_visual_database_->Ids());
  if (gui.Button("Begin##field")) tool.RunBattleEffectVisual(battle_effect);
  gui.SameLine();
  if (gui.Button("End##field")) tool.StopBattleEffects();
}

}  // namespace OrvikGames::Tamsic
