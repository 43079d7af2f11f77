#include "frontend/battle/hud/team_panel_view_model.h"

#include <cmath>
#include <cstdlib>

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/texts/localised_text.h"
#include "ui/controls/countdown_progress_bar.h"

namespace OrvikGames::Tamsic {
namespace {

// As what it adds or takes away: 1.25 is "+25%".
void ShowMultiplier(const Ref<LocalisedText>& text, float multiplier) {
  const long percent = std::lrint((multiplier - 1) * 100);
  text->SetUnlocalisedText(percent == 0 ? "" : Format("{0}{1}%", percent > 0 ? "+" : "−", std::abs(percent)));
}

}  // namespace

void TeamPanelViewModel::Describe(Fields<TeamPanelViewModel>& fields) {
  using Self = TeamPanelViewModel;
  fields("nameText", &Self::name_text_)("handViewModel", &Self::hand_view_model_);
  fields("meleeBoostText", &Self::melee_boost_text_)("rangedBoostText", &Self::ranged_boost_text_);
  fields("psychicBoostText", &Self::psychic_boost_text_)("inputDeadline", &Self::input_deadline_);
  fields("battleOnlyControlsRootNode", &Self::battle_only_controls_root_node_);
}

void TeamPanelViewModel::SetModel(Shared<const TeamModel> model) {
  model_ = std::move(model);
  name_text_->SetUnlocalisedText(model_->name);
  const InputDeadlineModel deadline = model_->input_deadline.value_or(InputDeadlineModel());
  input_deadline_->SetDeadline(deadline.deadline, deadline.duration, deadline.show_after, /*use_network_time=*/true);
  ShowMultiplier(melee_boost_text_, model_->attack_multipliers.melee);
  ShowMultiplier(ranged_boost_text_, model_->attack_multipliers.ranged);
  ShowMultiplier(psychic_boost_text_, model_->attack_multipliers.psychic);
}

Routine TeamPanelViewModel::TransitionToModel(Shared<const TeamModel> model, bool /*ready_anim_blocks*/) {
  SetModel(std::move(model));
  co_return;
}

BoostBarDefinition TeamPanelViewModel::GetBoostBarForAttackType(AttackType) const {
  return {};
}

Ref<SceneObject> TeamPanelViewModel::GetCombinedBoostBarPosition() const {
  return Object();
}

Ref<SceneObject> TeamPanelViewModel::SpecialRuleLineTransform() const {
  return Object();
}

Ref<SceneObject> TeamPanelViewModel::TokenLineTransform() const {
  return Object();
}

void TeamPanelViewModel::TriggerWarlordSpecialRuleAnim() {}

void TeamPanelViewModel::SetHideTrophies(bool) {}

}  // namespace OrvikGames::Tamsic
