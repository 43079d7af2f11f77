#pragma once

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// The section of a feature that has to be switched on, such as {"clans": {"isEnabled": true}}.
struct FeatureConfiguration {
  using ComparedByValue = void;

  bool is_enabled = false;

  static void Describe(Fields<FeatureConfiguration>& fields) { fields("isEnabled", &FeatureConfiguration::is_enabled); }
};

// That of one which also waits for the player's rank, counted from 0.
struct FeatureUnlockConfiguration {
  using ComparedByValue = void;

  bool IsOpenAt(int rank) const { return is_enabled && rank >= unlock_rank; }

  bool is_enabled = false;
  int unlock_rank = 0;

  static void Describe(Fields<FeatureUnlockConfiguration>& fields) {
    fields("isEnabled", &FeatureUnlockConfiguration::is_enabled);
    fields("unlockRank", &FeatureUnlockConfiguration::unlock_rank);
  }
};

}  // namespace OrvikGames::Tamsic
