#pragma once

#include <optional>

#include "api/records/player_events.h"

namespace OrvikGames::Tamsic {

struct PlayerProfile;

// What came out of a pack of which the answer was lost: all that the player has more than before. None if something
// else may be among it.
std::optional<AwardItemsEvent> AwardBetween(const PlayerProfile& before, const PlayerProfile& after);

}  // namespace OrvikGames::Tamsic
