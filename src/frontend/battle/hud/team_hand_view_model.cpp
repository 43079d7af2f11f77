#include "frontend/battle/hud/team_hand_view_model.h"

#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

TeamHandModel::TeamHandModel(const TeamData& data, const TeamState& state, bool deploying) {
  const auto is_card = [](int index) { return index >= 0; };
  if (deploying && data.show_deploying_hand) hand_size = static_cast<int>(std::ranges::count_if(state.hand, is_card));
  if (data.customisations) card_asset_id = data.customisations->card_sleeve;
}

void TeamHandViewModel::Describe(Fields<TeamHandViewModel>& /*fields*/) {}

void TeamHandViewModel::OnModelChanged() {
  Model()->on_hand_animation_finished();
}

}  // namespace OrvikGames::Tamsic
