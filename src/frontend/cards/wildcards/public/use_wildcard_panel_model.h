#pragma once

#include "frontend/contracts/i_wildcard_service.h"

namespace OrvikGames::Tamsic {

// The kinds of wildcards that can be spent on a card, for the panel beside its upgrades.
struct UseWildcardPanelModel {
  Shared<CharacterModel> character;
  Shared<const Wildcards> profile_wildcards;
};

}  // namespace OrvikGames::Tamsic
