#pragma once

#include <optional>
#include <string>

#include "api/records/customisation.h"

namespace OrvikGames::Tamsic {

// Who a player is, wherever players are shown.
struct NamePlateModel {
  NamePlateModel() = default;
  NamePlateModel(std::string display_name, const std::optional<PlayerCustomisations>& customisations,
                 std::string custom_title = {});

  std::string display_name;
  // The ids of cosmetics, of which the last three are pictures. The custom title is a text, and goes before the other.
  std::string player_title, custom_title;
  std::string avatar_id, border_id, banner_id;
};

}  // namespace OrvikGames::Tamsic
