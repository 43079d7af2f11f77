/*
 * Declares the developer panel that operates the visual test tool on its own object. Its choices
 * last from one drawing to the next, while the source card and the targets are worked out from
 * them each time.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/devgui/dev_choice.h"
#include "engine/devgui/dev_gui.h"
#include "engine/scene/component_type.h"

#include "trait_visual_test_tool.h"

namespace OrvikGames::Tamsic {

class IGameStateService;
struct AttackBarEffectVisualDatabase;
struct BattleEffectVisualDatabase;
struct TraitVisualDatabase;

// The controls of the tool beside it.
class VisualToolPanel final : public Component, public IDevPanel {
 public:
  static void Describe(Fields<VisualToolPanel>& fields);
  // OnGui uses the result of GetComponent directly, so it depends on this rule to have the tool on
  // the same object.
  static void Declare(ComponentRules& rules) { rules.Needs<TraitVisualTestTool>(); }

 private:
  void OnGui(DevGui& gui) override;
  void ShowTraits(DevGui& gui, TraitVisualTestTool& tool);
  void ShowStatusEffects(DevGui& gui, TraitVisualTestTool& tool);
  void ShowFigures(DevGui& gui, TraitVisualTestTool& tool);
  void ShowField(DevGui& gui, TraitVisualTestTool& tool);

  Need<IGameStateService> game_state_{this};
  Shared<const TraitVisualDatabase> trait_visual_database_;
  Shared<const AttackBarEffectVisualDatabase> attack_bar_effect_visual_database_;
  Shared<const BattleEffectVisualDatabase> battle_effect_visual_database_;

  DevChoice card_, targets_, trait_, status_effect_, bar_effect_, battle_effect_;
  // Set by OnGui before it calls the sections, which read these two and don't change them.
  Ref<CardViewModel> source_;
  TraitVisualTestTool::Cards target_cards_;
};

}  // namespace OrvikGames::Tamsic
