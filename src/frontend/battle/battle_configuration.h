#pragma once

#include <string>
#include <vector>

#include "battle/connection/state/attack_type.h"
#include "engine/records/record.h"

// What the configuration says about battles. It may change while one is being fought.

namespace OrvikGames::Tamsic {

// "/battle"
struct BattleConfiguration {
  // Ids of the popups that explain the battle: one for the moments without a phase, and those for their own phases.
  std::string tutorial_popup;
  std::vector<std::string> tutorial_popups;
  std::vector<AttackType> enabled_attack_types = {AttackType::Melee, AttackType::Ranged, AttackType::Psychic};
  bool game_speed_modifier_unlocked = false;
  // After so much time the player is told that the opponent is still thinking. Below 0, he never is.
  int opponents_turn_time_seconds = 0;

  static void Describe(Fields<BattleConfiguration>& fields) {
    using Self = BattleConfiguration;
    fields("tutorialPopup", &Self::tutorial_popup)("tutorialPopups", &Self::tutorial_popups);
    fields("enabledAttackTypes", &Self::enabled_attack_types);
    fields("gameSpeedModifierUnlocked", &Self::game_speed_modifier_unlocked);
    fields("opponentsTurnTimeSeconds", &Self::opponents_turn_time_seconds);
  }
};

// "/speedModifier"
struct SpeedModifierConfiguration {
  using ComparedByValue = void;

  bool is_enabled = false;

  static void Describe(Fields<SpeedModifierConfiguration>& fields) {
    fields("isEnabled", &SpeedModifierConfiguration::is_enabled);
  }
};

// "/customisation"
struct CustomisationConfiguration {
  using ComparedByValue = void;

  bool warlord_frames_enabled = false;

  static void Describe(Fields<CustomisationConfiguration>& fields) {
    fields("warlordFramesEnabled", &CustomisationConfiguration::warlord_frames_enabled);
  }
};

// "/ftueConfig"
struct FTUEConfiguration {
  bool warlord_popups_enabled = false;
  // By what each of them explains: "attack", "psychic".
  OrderedMap<std::string, bool> popups_enabled;

  static void Describe(Fields<FTUEConfiguration>& fields) {
    fields("warlordPopupsEnabled", &FTUEConfiguration::warlord_popups_enabled);
    fields("popupsEnabled", &FTUEConfiguration::popups_enabled);
  }
};

}  // namespace OrvikGames::Tamsic
