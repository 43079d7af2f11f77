#pragma once

#include "engine/records/enum_names.h"

namespace OrvikGames::Tamsic {

enum class AttackType { Invalid, Melee, Ranged, Psychic };
void Describe(EnumNames<AttackType>& names);

inline constexpr AttackType all_attack_types[] = {AttackType::Melee, AttackType::Ranged, AttackType::Psychic};

// Of any record that has a member for each of the three.
template <class PerAttack>
auto& ForAttack(PerAttack& record, AttackType type) {
  return type == AttackType::Psychic ? record.psychic : type == AttackType::Ranged ? record.ranged : record.melee;
}

}  // namespace OrvikGames::Tamsic
