#pragma once

#include <optional>
#include <string>

#include "api/records/customisation.h"
#include "engine/lifetime/delegate.h"

namespace OrvikGames::Tamsic {

struct PlayerProfile;

// Who a player is, wherever players are shown.
struct NamePlateModel {
  NamePlateModel() = default;
  NamePlateModel(std::string display_name, const std::optional<PlayerCustomisations>& customisations,
                 std::string custom_title = {});
  explicit NamePlateModel(const PlayerProfile& profile);

  std::string display_name;
  // The ids of cosmetics, of which the last three are pictures. The custom title is a text, and goes before the other.
  std::string player_title, custom_title;
  std::string avatar_id, border_id, banner_id;

  // Where a press leads to the profile of the player, and what a badge says about that. It may say nothing.
  bool profile_view_unlocked = false;
  std::string cta_text;
  Delegate<> on_view_profile_clicked;
};

}  // namespace OrvikGames::Tamsic
