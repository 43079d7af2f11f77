#pragma once

#include <string>
#include <vector>

namespace OrvikGames::Tamsic {

// JSON documents that a developer lays over the whole configuration.
struct ConfigOverrides {
  std::vector<std::string> documents;
};

}  // namespace OrvikGames::Tamsic
