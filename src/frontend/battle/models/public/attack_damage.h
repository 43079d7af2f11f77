#pragma once

#include "frontend/battle/models/battle_model.h"
#include "frontend/battle/models/card_attack_visualisation_options.h"

// How the screen of a battle works out what an attack would do. The server alone decides what it does.

namespace OrvikGames::Tamsic {

struct DamageInfo {
  int damage = 0, damage_with_multipliers_applied = 0;
};

// What a card deals with a team's multiplier. 1.1 × 10 is 11, and 1.25 × 10 is 13.
int ApplyMultiplier(float multiplier, int value);

// Of all cards on the team's board that still stand.
DamageInfo CalculateTotalDamage(const BattleState& state, int team_index, AttackType attack_type);

// How a multiplier is shown.
struct MultiplierDescriptor {
  BoostState boost_state = BoostState::None;
  float display_value = 0;  // how full the bar of a boost is, from 0 to 1
  float original_value = 0;
};

namespace BattleHelper {
MultiplierDescriptor GetMultiplier(float value);
}

}  // namespace OrvikGames::Tamsic
