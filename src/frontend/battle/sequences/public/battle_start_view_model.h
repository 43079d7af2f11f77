#pragma once

#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/models/battle_model.h"

namespace OrvikGames::Tamsic {

// Presents both players, and a warlord whom the player has not met before.
class BattleStartViewModel final : public Component {
 public:
  static void Describe(Fields<BattleStartViewModel>& fields);

  // However that goes, it ends with the loading screen hidden.
  Routine ShowStates(Shared<const BattleState> battle_state, int enemy_team_index, bool skip_warlord_intro,
                     bool hide_trophies);
};

}  // namespace OrvikGames::Tamsic
