#pragma once

#include <span>
#include <string_view>

#include "foundation/types/enums.h"
#include "server/world/cards.h"

namespace OrvikGames::Tamsic::World {

// How a card fights. Its attack values follow from this and its points.
enum class Style { Duellist, Marksman, Mystic, Guardian, Veteran };

// Where players come by a card. Nobody does yet by those to come.
enum class Origin { Packs, Events, ToCome };

struct CardWords {
  std::string_view name, subtitle, lore;
  // Only warlords speak: before a battle, and after it, whoever has won.
  std::string_view intro = {}, outro = {};
};

// What had to be thought up for a card.
struct RosterEntry {
  Faction faction;
  Rarity rarity;
  int points;
  BodyType body;
  Style style;
  Trait trait, second_trait;
  CardWords english;  // german.h has the others
  Origin origin = Origin::Packs;
};

// The place of a card gives its id, so new ones go to the end.
std::span<const RosterEntry> Roster();

}  // namespace OrvikGames::Tamsic::World
