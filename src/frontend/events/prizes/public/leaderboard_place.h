#pragma once

#include <optional>

#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {

// Tells a place on a leaderboard: by its position, which counts from 0, or by the share of players that it is among. A
// dash without either.
inline void ShowPlace(LocalisedText& text, const std::optional<int>& position,
                      const std::optional<int>& percentage = std::nullopt) {
  if (percentage) {
    text.SetLocalisedText("PERCENTAGE_RANKING", {{"Percentage", *percentage}});
  } else if (position) {
    text.SetAmount(*position + 1);
  } else {
    text.SetUnlocalisedText("-");
  }
}

}  // namespace OrvikGames::Tamsic
