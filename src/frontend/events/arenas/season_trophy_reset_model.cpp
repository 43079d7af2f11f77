/*
 * Computes how many trophies a player begins a new season with, and the bounds behind that number.
 * The constructor copies the rules of the season, derives the count from which the maximum is
 * reached, and then scores the player's present trophies.
 */
#include "season_trophy_reset_model.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/text/whole_numbers.h"
#include "frontend/events/arenas/arena_screens.h"

namespace OrvikGames::Tamsic {
namespace {

// From how many trophies on the maximum is reached.
int ReachOf(const Season& season) {
  const float above = static_cast<float>(season.trophy_reset_maximum - season.trophy_reset_minimum);
  // Undoes the scaling: minimum 1000, maximum 2000 and multiplier 0.5 give 1 / 0.5 * 1000 + 1000 =
  // 3000. The multiplier must be above zero, which the constructor checks.
  const float needed =
      std::ceil(1 / season.trophy_reset_multiplier * above + static_cast<float>(season.trophy_reset_minimum));
  return ToInt(std::min<double>(needed, std::numeric_limits<int>::max()));
}

// The backend does the same steps, with the same rounding.
int ScoreFor(const SeasonTrophyResetModel& reset, float multiplier, int trophies) {
  if (trophies < reset.starting) return reset.starting;
  // Without a multiplier both bounds equal the minimum, so whoever has that much or more gets
  // exactly the minimum here.
  if (trophies >= reset.absolute_max) return reset.max;
  if (trophies <= reset.min) return trophies;
  // With minimum 1000 and multiplier 0.5, 1501 trophies become 1000 + ceil(250.5) = 1251.
  return reset.min + ToInt(std::ceil(multiplier * static_cast<float>(trophies - reset.min)));
}

}  // namespace

SeasonTrophyResetModel::SeasonTrophyResetModel(const Season& new_season, int current_trophies)
    : trophy_migration_method(new_season.trophy_migration_method),
      starting(new_season.trophy_starting_minimum * new_season.contributing_faction_count),
      min(new_season.trophy_reset_minimum),
      max(min),
      absolute_max(min),
      current_arena_index(ArenaIndexFor(new_season, current_trophies)),
      background_id(ArenaPictureFor(new_season, current_trophies)),
      is_tamsic(new_season.is_tamsic) {
  // Otherwise nothing above the minimum is kept.
  if (new_season.trophy_reset_multiplier > 0) {
    max = new_season.trophy_reset_maximum;
    absolute_max = ReachOf(new_season);
  }
  // Has to come last, since ScoreFor reads the bounds set above.
  score = ScoreFor(*this, new_season.trophy_reset_multiplier, current_trophies);
}

}  // namespace OrvikGames::Tamsic
