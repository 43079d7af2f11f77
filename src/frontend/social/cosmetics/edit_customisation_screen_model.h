#pragma once

#include <string>
#include <vector>

#include "engine/lifetime/delegate.h"
#include "engine/lifetime/subscription.h"
#include "engine/reactive/observable.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

struct CustomisationItemModel;
struct NamePlateModel;

// Leads to the cosmetics of one type.
struct CustomisationTabModel {
  CustomisationType type = CustomisationType::Avatar;
  bool selected = false;
  int new_customisations = 0;
  Delegate<> on_clicked;
};

struct EditCustomisationScreenModel {
  Observable<Shared<NamePlateModel>> name_plate;
  // Of the types of which there is something to choose.
  std::vector<Shared<CustomisationTabModel>> tabs;
  CustomisationType current_tab = CustomisationType::Avatar;
  // Those of the present tab, what the player has before what he does not.
  std::vector<Shared<CustomisationItemModel>> items;
};

}  // namespace OrvikGames::Tamsic
