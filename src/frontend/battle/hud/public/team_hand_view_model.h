#pragma once

#include <string>

#include "battle/connection/state/battle_state.h"
#include "engine/lifetime/delegate.h"
#include "foundation/pools/pooled_rows.h"
#include "foundation/views/view_model.h"
#include "frontend/battle/hud/team_card_view_model.h"

namespace OrvikGames::Tamsic {

// The cards that a team picks from, face down.
struct TeamHandModel {
  TeamHandModel() = default;
  TeamHandModel(const TeamData& data, const TeamState& state, bool deploying);

  int hand_size = 0;
  std::string card_asset_id;  // of the sleeve
  // Called once for each model, also if there is nothing to move.
  Delegate<> on_hand_animation_finished;
};

class TeamHandViewModel final : public ViewModelOf<TeamHandModel> {
 public:
  static void Describe(Fields<TeamHandViewModel>& fields);

 private:
  void OnModelChanged() override;
  void MakeRoom() const { room_for_cards_->SetActive(current_hand_size_ == 0); }

  Need<TeamCardViewModel::Pool> card_pool_{this};
  Ref<SceneObject> card_layout_;
  // What gives way to the cards while there are any.
  Ref<SceneObject> room_for_cards_;
  PooledRows<TeamCardViewModel::Pool> spawned_cards_;
  int current_hand_size_ = 0;
};

}  // namespace OrvikGames::Tamsic
