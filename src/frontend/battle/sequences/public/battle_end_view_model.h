#pragma once

#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/models/battle_model.h"

namespace OrvikGames::Tamsic {

// Tells the player how the battle has ended, and gets the main menu ready meanwhile.
class BattleEndViewModel final : public Component {
 public:
  struct Terms {
    // Whether defeated cards count as kills.
    bool show_skulls = false;
    int player_team_index = 0, enemy_team_index = 1;
    bool skip_warlord_outro = false, hide_trophies = false;
  };

  static void Describe(Fields<BattleEndViewModel>& fields);

  // Ends when the player has gone on, and the menu is on its way.
  Routine ShowVisualisation(Shared<const BattleEndState> battle_end, BattleModel battle_model, Terms terms);
};

}  // namespace OrvikGames::Tamsic
