#pragma once

#include <string>

#include "api/records/live_events.h"

namespace OrvikGames::Tamsic {

// For "SeasonTrophyReset": with how many trophies a player begins a season who has so many before it.
struct SeasonTrophyResetModel {
  SeasonTrophyResetModel(const Season& new_season, int current_trophies);

  TrophyMigrationMethod trophy_migration_method;
  int score;
  // Nobody begins with less.
  int starting;
  // Up to the minimum all trophies are kept, and a part of what lies above. That ends at the maximum, which is reached
  // from `absolute_max` on.
  int min, max, absolute_max;
  int current_arena_index;  // -1 in a season without arenas
  std::string background_id;
  bool is_tamsic;
};

}  // namespace OrvikGames::Tamsic
