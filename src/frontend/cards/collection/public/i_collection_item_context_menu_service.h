#pragma once

#include "game/cards/character_model.h"

namespace OrvikGames::Tamsic {

class SceneObject;

// The one menu that opens on a card of the deck editor.
class ICollectionItemContextMenuService {
 public:
  virtual ~ICollectionItemContextMenuService() = default;

  // Moves it there.
  virtual void ShowMenu(SceneObject& parent, const Shared<const CollectionItemContextMenuModel>& model) = 0;
  // If it is there.
  virtual void HideMenu(const SceneObject& parent) = 0;
  virtual void HideMenu() = 0;
};

}  // namespace OrvikGames::Tamsic
