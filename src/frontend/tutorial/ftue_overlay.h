#pragma once

#include <functional>
#include <set>
#include <string>

#include "engine/records/json.h"

namespace OrvikGames::Tamsic {

struct CardDataConstants;

// Those that are complete.
using FtueStages = std::set<std::string, std::less<>>;

inline bool IsFtueComplete(const FtueStages& stages) {
  return stages.contains("End");
}

// What a player who has come so far is shown, and kept from: the tutorial's layer of the configuration.
Json GenerateConfigForFTUEStages(const FtueStages& stages, int player_rank, const CardDataConstants& consts);

}  // namespace OrvikGames::Tamsic
