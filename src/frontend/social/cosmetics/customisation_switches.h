#pragma once

#include "engine/records/record.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

// Which types of cosmetics the game has, as some can be switched off: "/customisation".
struct CustomisationSwitches {
  using ComparedByValue = void;

  bool Allow(CustomisationType type) const {
    using enum CustomisationType;
    return type == CardSleeve ? card_sleeves_enabled : type == WarlordFrame ? warlord_frames_enabled : type != Invalid;
  }

  bool card_sleeves_enabled = false, warlord_frames_enabled = false;

  static void Describe(Fields<CustomisationSwitches>& fields) {
    fields("cardSleevesEnabled", &CustomisationSwitches::card_sleeves_enabled);
    fields("warlordFramesEnabled", &CustomisationSwitches::warlord_frames_enabled);
  }
};

}  // namespace OrvikGames::Tamsic
