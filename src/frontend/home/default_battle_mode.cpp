/*
 * Reads the configured default modes and picks one for a rank, with casual wherever nothing fits.
 */
#include "default_battle_mode.h"

#include <algorithm>

namespace OrvikGames::Tamsic {
namespace {

// Letter case counts: "casual" is not the name "Casual".
BattleMode Parse(const std::string& name) {
  return ParseOrDefault(name, BattleMode::Casual, LetterCase::Exact);
}

}  // namespace

void DefaultBattleModeConfig::DefaultBattleMode::Describe(Fields<DefaultBattleMode>& fields) {
  fields("minRank", &DefaultBattleMode::min_rank)("maxRank", &DefaultBattleMode::max_rank);
  fields("battleMode", &DefaultBattleMode::battle_mode);
}

void DefaultBattleModeConfig::Describe(Fields<DefaultBattleModeConfig>& fields) {
  fields("defaultBattleModes", &DefaultBattleModeConfig::default_battle_modes);
  fields("lastBattleMode", &DefaultBattleModeConfig::last_battle_mode);
}

BattleMode DefaultBattleModeConfig::For(int rank) const {
  // This wins over the entries even if its name is unknown; the result is then casual, not the
  // entry for the rank.
  if (last_battle_mode) return Parse(*last_battle_mode);
  const auto is_for_rank = [rank](const DefaultBattleMode& entry) {
    // Both bounds are included, and without max_rank the range is open above. With entries for 0
    // to 4 and 3 to 9, rank 3 gets the first.
    return entry.min_rank <= rank && (!entry.max_rank || rank <= *entry.max_rank);
  };
  const auto entry = std::ranges::find_if(default_battle_modes, is_for_rank);
  return entry == default_battle_modes.end() ? BattleMode::Casual : Parse(entry->battle_mode);
}

}  // namespace OrvikGames::Tamsic
