/*
 * Shows the menu of one card at a time and reuses the same menu object as long as it exists.
 * Asking for the menu of the card that already shows it closes it, so a tap on a card works as a
 * switch.
 */
#include "collection_item_context_menu_service.h"

#include "engine/content/assets.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/template.h"
#include "engine/ui/canvas.h"

#include "collection_item_context_menu_view_model.h"

namespace OrvikGames::Tamsic {

void CollectionItemContextMenuService::ShowMenu(SceneObject& parent,
                                                const Shared<const CollectionItemContextMenuModel>& model) {
  if (IsShownAt(parent)) return HideMenu();
  SceneObject& top = parent.FindAbove<Canvas>()->Root().Object();
  if (!menu_) {
    menu_ = top.AddCopy(*assets_->Get<Template>("cards/cardMenu")).GetComponent<CollectionItemContextMenuViewModel>();
  }
  // The menu may still lie on the canvas of an earlier card, so it moves before Show places it.
  menu_->Object().SetParent(top);
  menu_->Show(parent, model);
}

void CollectionItemContextMenuService::HideMenu(const SceneObject& parent) {
  // A card can close only its own menu, not one that has since opened at another card.
  if (IsShownAt(parent)) HideMenu();
}

void CollectionItemContextMenuService::HideMenu() {
  menu_->Object().SetActive(false);
}

bool CollectionItemContextMenuService::IsShownAt(const SceneObject& parent) const {
  return menu_ && menu_->IsActiveAndEnabled() && menu_->Place() == &parent;
}

}  // namespace OrvikGames::Tamsic
