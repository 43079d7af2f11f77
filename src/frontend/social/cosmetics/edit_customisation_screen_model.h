#pragma once

#include <string>
#include <vector>

#include "api/records/customisation.h"
#include "engine/lifetime/delegate.h"
#include "engine/lifetime/subscription.h"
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
  // What the player wears or tries on, and where others see it: his name plate, and the warlord of his deck.
  PlayerCustomisations worn;
  Shared<NamePlateModel> name_plate;
  std::string warlord;
  // Of the types of which there is something to choose; none until the cosmetics are known.
  std::vector<Shared<CustomisationTabModel>> tabs;
  CustomisationType current_tab = CustomisationType::Avatar;
  // Those of the present tab, what the player has before what he does not.
  std::vector<Shared<CustomisationItemModel>> items;
};

}  // namespace OrvikGames::Tamsic
