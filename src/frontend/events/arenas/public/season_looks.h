#pragma once

#include <string>

#include "assets/asset_type.h"
#include "foundation/texts/localised_text.h"

// What all screens of the seasons show alike.

namespace OrvikGames::Tamsic {

inline AssetType SeasonBackgroundOf(bool is_tamsic) {
  return is_tamsic ? AssetType::TamsSeasonBackground : AssetType::SeasonBackground;
}

// In tables/seasonTrophies.xml.
inline const char* TrophyOf(bool is_tamsic) {
  return is_tamsic ? "Tamsic" : "Ranked";
}

// Seasons name their texts by keys, or bring them along.
inline void ShowOwnText(LocalisedText& text, const std::string& key) {
  text.SetLocalisedText(key, {}, key);
}

}  // namespace OrvikGames::Tamsic
