#pragma once

#include <string>
#include <vector>

#include "engine/reactive/observable.h"
#include "engine/scene/component_type.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

struct ShopItemModel;

// A row of the shop's cells, for other screens too.
class ItemRowContainerViewModel : public Component {
 public:
  virtual void SetModels(const std::vector<Observable<Shared<ShopItemModel>>>& models,
                         StoreCategoryDisplayType display_type) = 0;
  virtual void DespawnAllItems() = 0;
};

// The shop itself, bound in the main menu.
class ShopScreenViewModel : public Component {
 public:
  virtual void SwitchSelectedTab(const std::string& tab_id) = 0;
};

}  // namespace OrvikGames::Tamsic
