#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/records/ordered_map.h"
#include "game/cards/character_model.h"

namespace OrvikGames::Tamsic {

class IDialog;
struct CardModel;

struct ExplainedTrait {
  std::string id;
  // What its text is filled with.
  OrderedMap<std::string, std::string> description_params = {};
  // The level at which a card gets it, where that is worth telling.
  std::optional<int> unlock = {};
};

// Shows a card, or what it can do, from near.
class ICardViewerService {
 public:
  virtual ~ICardViewerService() = default;

  // Null if there is such a dialog already.

  // As it stands in a battle.
  virtual Shared<IDialog> ShowBattleCardViewer(const Shared<CharacterModel>& character,
                                               const Shared<const CardModel>& card_state) = 0;
  virtual Shared<IDialog> ShowCardViewer(const Shared<CharacterModel>& character) = 0;
  virtual Shared<IDialog> ShowUpgradeScreen(const Shared<CharacterModel>& character, bool preview) = 0;
  // One trait, or two that belong together.
  virtual Shared<IDialog> ShowTraitDisplayScreen(const std::vector<ExplainedTrait>& traits, bool battle) = 0;
};

}  // namespace OrvikGames::Tamsic
