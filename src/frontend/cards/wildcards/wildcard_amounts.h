#pragma once

#include <algorithm>
#include <string>

#include "frontend/contracts/i_wildcard_service.h"

namespace OrvikGames::Tamsic {

inline Wildcard BalanceOf(const Wildcards& wildcards, const std::string& wildcard_id) {
  return wildcards.ValueOr(wildcard_id, {});
}

// So many of a kind as the card still lacks for its next level, and as the player has.
inline int WildcardsToSpend(const CharacterModel& card, const Wildcards& wildcards, const std::string& wildcard_id) {
  if (!card.IsWildcardUpgradeable()) return 0;
  const int missing = card.CardsNeededToUpgrade() - card.Owned();
  return std::clamp(BalanceOf(wildcards, wildcard_id).current_amount, 0, missing);
}

}  // namespace OrvikGames::Tamsic
