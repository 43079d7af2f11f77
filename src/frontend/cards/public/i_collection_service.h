#pragma once

#include <vector>

#include "game/cards/character_model.h"
#include "ui/controls/i_tab_cta_provider.h"

namespace OrvikGames::Tamsic {

// The player's cards. Its call to action is the number of those that can be upgraded.
class ICollectionService : public ITabCTAProvider {
 public:
  // Now, then whenever the profile has changed.
  virtual Observable<std::vector<Shared<CharacterModel>>> Items() const = 0;
};

}  // namespace OrvikGames::Tamsic
