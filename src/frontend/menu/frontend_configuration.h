#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// The section "/frontend" of the configuration, as far as it says which screens the menu has.
struct FrontendConfiguration {
  struct Screen {
    bool enabled = false;
    std::string id;
    bool not_interactable = false;

    static void Describe(Fields<Screen>& fields) {
      fields("enabled", &Screen::enabled)("id", &Screen::id)("notInteractable", &Screen::not_interactable);
    }
  };

  // Without a list, there are all.
  std::optional<std::vector<Screen>> screens;
  std::string default_screen;
  bool disable_clans_screen = false;

  static void Describe(Fields<FrontendConfiguration>& fields) {
    using Config = FrontendConfiguration;
    fields("screens", &Config::screens)("defaultScreen", &Config::default_screen);
    fields("disableClansScreen", &Config::disable_clans_screen);
  }
};

// All that the menu follows of the configuration.
struct MenuConfiguration {
  FrontendConfiguration frontend;
  // Until which one the way back from the last battle holds.
  int rank = 0;

  static void Describe(Fields<MenuConfiguration>& fields) {
    fields("frontend", &MenuConfiguration::frontend)("rank", &MenuConfiguration::rank);
  }
};

}  // namespace OrvikGames::Tamsic
