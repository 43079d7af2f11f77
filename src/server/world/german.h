#pragma once

#include "foundation/types/enums.h"

#include "roster.h"

namespace OrvikGames::Tamsic::World {

// The card that has this name in English. Throws std::logic_error for any other.
const CardWords& InGerman(std::string_view english_name);

struct FactionWords {
  std::string_view origin;                     // where it comes from, with the preposition
  std::string_view motto, strength, weakness;  // the last two are of its warlords
};
FactionWords InGerman(Faction faction);

// How a trait, another rule of the battle or a status effect explains itself.
struct RuleWords {
  std::string_view title, description;  // {0} stands for the amount of a trait
  std::string_view in_battle = {};      // what a battle adds to the description
};
// By the id of what they explain; that of a trait is without its level. Throws std::logic_error for any other.
const RuleWords& RuleInGerman(std::string_view id);

}  // namespace OrvikGames::Tamsic::World
