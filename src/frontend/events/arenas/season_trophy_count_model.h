#pragma once

#include <string>

#include "engine/records/ordered_map.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

// How the trophies of a player are spread over the factions, for any screen with events/arenas/trophies.xml. Of these,
// only the best ones count.
struct SeasonTrophyCountModel {
  OrderedMap<Faction, int> faction_trophy_count;
  int contributing_faction_count = 0;
  std::string asset_id;  // of the arena that he has reached
  bool is_tamsic = false;
};

}  // namespace OrvikGames::Tamsic
