#pragma once

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// What the top of the configuration, "/", says about the game as a whole.
struct GlobalConfiguration {
  using ComparedByValue = void;

  bool is_debug_enabled = false;

  static void Describe(Fields<GlobalConfiguration>& fields) { fields("debug", &GlobalConfiguration::is_debug_enabled); }
};

}  // namespace OrvikGames::Tamsic
