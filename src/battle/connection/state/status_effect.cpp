/*
 * Ties the status effect overlays to the ids that servers use and picks the overlay for a given
 * effect. OverlayOf first asks the card database for a substitute id and then parses the id by the
 * names registered in Describe.
 */
#include "battle/connection/state/status_effect.h"

#include "api/records/card_data.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<StatusEffect>& names) {
  // clang-format off
  constexpr std::string_view in_order[] = {
      "shielded", "regeneration", "poisoned", "afraid", "taunt", "inspiringPresence", "inspired", "psychicLink",
      "poison", "fear", "berserk", "hardwired", "bigGameHunter", "targeted", "barrage", "psionicBlast", "swiftened",
      "ambuscade", "deadshotTargeted", "maddenedMelee", "maddenedPsychic", "maddenedRanged", "aegis",
      "priorityThreat", "fullPower", "overdrive", "systemRecovery", "acquisitionTarget", "titanicResilience",
      "overwhelmingCarnage", "nullVortexCharging", "nullVortexStatus", "exemplar", "antiInfantry", "patientHunter",
      "goinDownSwingin", "boonOfTheGods", "offensiveStance", "defensiveStance", "underCommandMelee",
      "underCommandRanged", "poisedPerfection", "invalid"};
  // clang-format on
  static_assert(std::size(in_order) == static_cast<int>(StatusEffect::invalid) + 1);
  // The position in the list becomes the enum value: "poisoned" is third, so it names value 2. The
  // assertion above compares just the counts, so two swapped names would still compile; keep both
  // lists in the same order.
  for (int value = 0; const std::string_view name : in_order) names(static_cast<StatusEffect>(value++), name);
  names.WrittenByName();
}

StatusEffect OverlayOf(std::string_view id, const OrderedMap<std::string, StatusEffectData>& status_effects) {
  const StatusEffectData* const entry = status_effects.Find(id);
  // An entry without an overlay id leaves the effect's own id in force. The substitute is not
  // looked up again.
  if (entry && !entry->overlay_id.empty()) id = entry->overlay_id;
  // Case counts, and an unknown id gives invalid.
  return ParseOrDefault(id, StatusEffect::invalid, LetterCase::Exact);
}

}  // namespace OrvikGames::Tamsic
