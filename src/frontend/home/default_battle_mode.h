#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/records/record.h"
#include "frontend/menu/i_battle_screen_service.h"

namespace OrvikGames::Tamsic {

// The section "/defaultBattleMode" of the configuration: with which mode the screen of battles begins.
struct DefaultBattleModeConfig {
  // For players of these ranks, counted from 0.
  struct DefaultBattleMode {
    int min_rank = 0;
    std::optional<int> max_rank;
    std::string battle_mode;

    static void Describe(Fields<DefaultBattleMode>& fields);
  };

  static void Describe(Fields<DefaultBattleModeConfig>& fields);

  // That of the last battle, or else of the first entry for this rank. What has no name that is known is casual.
  BattleMode For(int rank) const;

  std::vector<DefaultBattleMode> default_battle_modes;
  std::optional<std::string> last_battle_mode;
};

}  // namespace OrvikGames::Tamsic
