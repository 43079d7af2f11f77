#pragma once

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// The section of a feature that has to be switched on, such as {"clans": {"isEnabled": true}}.
struct FeatureConfiguration {
  using ComparedByValue = void;

  bool is_enabled = false;

  static void Describe(Fields<FeatureConfiguration>& fields) { fields("isEnabled", &FeatureConfiguration::is_enabled); }
};

}  // namespace OrvikGames::Tamsic
