#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace OrvikGames::Tamsic {

class DevGui;

// One of several: from a list, or with the buttons that lead to its neighbours.
struct DevChoice {
  // What is chosen. There must be at least one name.
  std::string Show(DevGui& gui, std::string_view label, const std::vector<std::string>& names);

  std::size_t index = 0;
};

}  // namespace OrvikGames::Tamsic
