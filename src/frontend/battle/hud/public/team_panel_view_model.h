#pragma once

#include "engine/reactive/subject.h"
#include "engine/routines/routine.h"
#include "frontend/battle/hud/team_hand_view_model.h"
#include "frontend/battle/models/team_model.h"

namespace OrvikGames::Tamsic {

class BoostBarVisualController;
class CountdownProgressBar;
class LocalisedText;

// One of the three bars. Both are empty where there is none.
struct BoostBarDefinition {
  Ref<BoostBarVisualController> boost_bar_visual;
  // Where lines to it end.
  Ref<SceneObject> bar_position;
};

// Who a team is, and how it stands, beside its board.
class TeamPanelViewModel final : public Component {
 public:
  static void Describe(Fields<TeamPanelViewModel>& fields);

  // Never null; an empty team at first.
  const Shared<const TeamModel>& Model() const { return model_; }
  void SetModel(Shared<const TeamModel> model);
  // Moves there, and ends with the new model.
  Routine TransitionToModel(Shared<const TeamModel> model, bool ready_anim_blocks);

  BoostBarDefinition GetBoostBarForAttackType(AttackType attack_type) const;
  // Stands for all three.
  Ref<SceneObject> GetCombinedBoostBarPosition() const;
  // Where the lines of the warlord's rule and of tokens begin.
  Ref<SceneObject> SpecialRuleLineTransform() const;
  Ref<SceneObject> TokenLineTransform() const;
  void TriggerWarlordSpecialRuleAnim();

  void SetHideTrophies(bool hide);

  // The portrait of the warlord was pressed.
  Observable<Unit> WarlordClicked() const { return warlord_clicked_; }
  const Ref<TeamHandViewModel>& HandViewModel() const { return hand_view_model_; }
  // Those that have no use while cards are being deployed.
  void ShowBattleOnlyControls(bool show) const { battle_only_controls_root_node_->SetActive(show); }

 private:
  Ref<LocalisedText> name_text_, melee_boost_text_, ranged_boost_text_, psychic_boost_text_;
  Ref<CountdownProgressBar> input_deadline_;
  Ref<TeamHandViewModel> hand_view_model_;
  Ref<SceneObject> battle_only_controls_root_node_;
  Subject<Unit> warlord_clicked_;
  Shared<const TeamModel> model_ = std::make_shared<TeamModel>();
};

}  // namespace OrvikGames::Tamsic
