#pragma once

#include <string>
#include <string_view>

#include "engine/records/enum_names.h"
#include "engine/records/ordered_map.h"

namespace OrvikGames::Tamsic {

struct StatusEffectData;

// The overlays that a card can wear. Their names are the ids that servers use.
// clang-format off
enum class StatusEffect {
  shielded, regeneration, poisoned, afraid, taunt, inspiringPresence, inspired, psychicLink, poison, fear, berserk,
  hardwired, bigGameHunter, targeted, barrage, psionicBlast, swiftened, ambuscade, deadshotTargeted, maddenedMelee,
  maddenedPsychic, maddenedRanged, aegis, priorityThreat, fullPower, overdrive, systemRecovery, acquisitionTarget,
  titanicResilience, overwhelmingCarnage, nullVortexCharging, nullVortexStatus, exemplar, antiInfantry, patientHunter,
  goinDownSwingin, boonOfTheGods, offensiveStance, defensiveStance, underCommandMelee, underCommandRanged,
  poisedPerfection, invalid,
};
// clang-format on
void Describe(EnumNames<StatusEffect>& names);

// The one that the card database names for this status effect, or else the one of its own name.
StatusEffect OverlayOf(std::string_view id, const OrderedMap<std::string, StatusEffectData>& status_effects);

}  // namespace OrvikGames::Tamsic
