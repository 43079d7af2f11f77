#pragma once

#include "assets/asset_type.h"

// What all screens of the seasons show alike.

namespace OrvikGames::Tamsic {

inline AssetType SeasonBackgroundOf(bool is_tamsic) {
  return is_tamsic ? AssetType::TamsSeasonBackground : AssetType::SeasonBackground;
}

// In tables/seasonTrophies.xml.
inline const char* TrophyOf(bool is_tamsic) {
  return is_tamsic ? "Tamsic" : "Ranked";
}

}  // namespace OrvikGames::Tamsic
