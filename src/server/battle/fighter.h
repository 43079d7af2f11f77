#pragma once

#include <map>
#include <string>

#include "api/records/card_data.h"
#include "api/records/deck_rules.h"
#include "battle/connection/state/team_state.h"
#include "server/world/cards.h"

namespace OrvikGames::Tamsic {

// An amount, and the trait that it comes from.
struct Power {
  int amount = 0;
  std::string trait_id;

  explicit operator bool() const { return amount > 0; }
};

// A card in a battle, whether it stands on the board or not.
struct Fighter {
  // An unknown card throws.
  Fighter(const CardOverride& entry, std::string uid);

  Power Has(World::Trait trait) const { return traits.contains(trait) ? traits.at(trait) : Power(); }
  int& Wounds() { return shown.wounds->value; }
  bool IsWounded() const { return shown.wounds->value < shown.wounds->base_value; }

  Shared<const Character> card;
  CharacterState shown;
  std::map<World::Trait, Power> traits;
  Power shield, poison;
  int gained_attack = 0;
};

}  // namespace OrvikGames::Tamsic
