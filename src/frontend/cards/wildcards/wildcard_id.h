#pragma once

#include <string>
#include <string_view>

#include "foundation/types/enums.h"

// The id of a wildcard says which cards it fits: "EPIC" all of that rarity, "EPIC_VHARN" those of one faction. It is
// read in any letter case.
namespace OrvikGames::Tamsic::WildcardId {

std::string Of(Rarity rarity, Faction faction = Faction::Invalid);

// Whether it fits every faction.
bool IsTrue(std::string_view id);
// These two are Invalid where the id names none.
Rarity RarityOf(std::string_view id);
Faction FactionOf(std::string_view id);

// What the player reads about spending it, and about choosing a card for it. Empty for a kind that does not exist.
std::string SpendDescriptionKey(std::string_view id);
std::string ChooseCardHeaderKey(std::string_view id);

}  // namespace OrvikGames::Tamsic::WildcardId
