#pragma once

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// Whether cards lie in the sleeves that players have chosen: "/customisation".
struct CardSleeveConfiguration {
  using ComparedByValue = void;

  bool card_sleeves_enabled = false;

  static void Describe(Fields<CardSleeveConfiguration>& fields) {
    fields("cardSleevesEnabled", &CardSleeveConfiguration::card_sleeves_enabled);
  }
};

}  // namespace OrvikGames::Tamsic
