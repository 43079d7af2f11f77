#pragma once

#include <string>

#include "game/cards/character_model.h"

namespace OrvikGames::Tamsic {

class IDialog;

// Shows a card, or what it can do, from near.
class ICardViewerService {
 public:
  virtual ~ICardViewerService() = default;

  // Null if there is such a dialog already.
  virtual Shared<IDialog> ShowCardViewer(const Shared<CharacterModel>& character) = 0;
  virtual Shared<IDialog> ShowUpgradeScreen(const Shared<CharacterModel>& character, bool preview) = 0;
  virtual Shared<IDialog> ShowTraitDisplayScreen(const std::string& trait_id) = 0;
};

}  // namespace OrvikGames::Tamsic
