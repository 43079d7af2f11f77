#pragma once

#include "foundation/types/enums.h"

#include "roster.h"

namespace OrvikGames::Tamsic::World {

// The card that has this name in English. Throws std::logic_error for any other.
const CardWords& InGerman(std::string_view english_name);

struct WarlordWords {
  std::string_view strength, weakness;
};
WarlordWords InGerman(Faction faction);

}  // namespace OrvikGames::Tamsic::World
