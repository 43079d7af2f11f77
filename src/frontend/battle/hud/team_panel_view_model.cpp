#include "frontend/battle/hud/team_panel_view_model.h"

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {

void TeamPanelViewModel::Describe(Fields<TeamPanelViewModel>& fields) {
  using Self = TeamPanelViewModel;
  fields("nameText", &Self::name_text_)("handViewModel", &Self::hand_view_model_);
  fields("battleOnlyControlsRootNode", &Self::battle_only_controls_root_node_);
}

void TeamPanelViewModel::SetModel(Shared<const TeamModel> model) {
  model_ = std::move(model);
  name_text_->SetUnlocalisedText(model_->name);
}

Routine TeamPanelViewModel::TransitionToModel(Shared<const TeamModel> model, bool /*ready_anim_blocks*/) {
  SetModel(std::move(model));
  co_return;
}

}  // namespace OrvikGames::Tamsic
