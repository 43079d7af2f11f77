/*
 * Adds up what a team's standing cards would deal with one attack type, with and without the
 * multiplier, and turns a multiplier into what a boost bar shows.
 */
#include "frontend/battle/models/attack_damage.h"

#include <algorithm>
#include <cmath>

#include "engine/text/whole_numbers.h"

namespace OrvikGames::Tamsic {

int ApplyMultiplier(float multiplier, int value) {
  constexpr float rounding = 0.01f;
  // Float rounding can leave a product a hair above a whole number, and ceil alone would then add
  // a point. Real fractions still round up: 12.5 becomes 12.49 and then 13.
  return ToInt(std::ceil(multiplier * static_cast<float>(value) - rounding));
}

DamageInfo CalculateTotalDamage(const BattleState& state, int team_index, AttackType attack_type) {
  DamageInfo total;
  const TeamState* const team = FindTeam(state, team_index);
  if (!team || attack_type == AttackType::Invalid) return total;
  const AttackMultipliers multipliers = team->attack_multipliers.value_or(AttackMultipliers());
  for (const int index : team->active_cards) {
    const CharacterState* const card = FindCard(*team, index);
    if (!card || card->wounds.value_or(WoundsStat()).value < 1) continue;
    const int value = ForAttack(*card, attack_type).value_or(AttackStat()).value;
    total.damage += value;
    // Rounded for each card, not for the sum: two cards of 2 at 1.25 give 3 + 3 = 6, not 5.
    total.damage_with_multipliers_applied += ApplyMultiplier(ForAttack(multipliers, attack_type), value);
  }
  return total;
}

MultiplierDescriptor BattleHelper::GetMultiplier(float value) {
  if (value == 1) return {BoostState::None, 0, value};
  // 1.25 fills a quarter of the bar, 2 or more fills it, and below 1 it stays empty.
  return value < 1 ? MultiplierDescriptor{BoostState::Nerfed, 0, value}
                   : MultiplierDescriptor{BoostState::Buffed, std::min(value - 1, 1.f), value};
}

}  // namespace OrvikGames::Tamsic
