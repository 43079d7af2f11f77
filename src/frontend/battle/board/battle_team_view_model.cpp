#include "frontend/battle/board/battle_team_view_model.h"

#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void BattleTeamViewModel::Describe(Fields<BattleTeamViewModel>& fields) {
  using Self = BattleTeamViewModel;
  fields("cardSlots", &Self::card_slots_)("uiPanelViewModel", &Self::ui_panel_view_model_);
}

void BattleTeamViewModel::SetModel(Shared<const TeamModel> model) {
  model_ = std::move(model);
}

bool BattleTeamViewModel::HasPendingBattleActions(const TeamModel& /*new_model*/) const {
  return false;
}

Routine BattleTeamViewModel::ShowBattleActions(Shared<const TeamModel> /*new_model*/) {
  return {};
}

Routine BattleTeamViewModel::TransitionToModel(TeamModels new_models, int team_idx, bool /*wait_for_ready_anim*/) {
  SetModel(new_models[team_idx]);
  co_return;
}

CardSlot* BattleTeamViewModel::GetSlot(int slot_index) const {
  return slot_index >= 0 && slot_index < std::ssize(card_slots_) ? card_slots_[slot_index].Get() : nullptr;
}

CardViewModel* BattleTeamViewModel::LocateCard(std::string_view /*uid*/) const {
  return nullptr;
}

}  // namespace OrvikGames::Tamsic
