#pragma once

#include "engine/container/need.h"
#include "engine/scene/ref.h"
#include "frontend/cards/collection/i_collection_item_context_menu_service.h"

namespace OrvikGames::Tamsic {

class Assets;
class CollectionItemContextMenuViewModel;

// The menu lies above all else on the canvas of the card that it is about, and goes with that; the next card gets a new
// one.
class CollectionItemContextMenuService final : public ICollectionItemContextMenuService, public HasNeeds {
 public:
  void ShowMenu(SceneObject& parent, const Shared<const CollectionItemContextMenuModel>& model) override;
  void HideMenu(const SceneObject& parent) override;
  void HideMenu() override;

 private:
  bool IsShownAt(const SceneObject& parent) const;

  Need<Assets> assets_{this};
  Ref<CollectionItemContextMenuViewModel> menu_;
};

}  // namespace OrvikGames::Tamsic
