#pragma once

#include <charconv>
#include <optional>
#include <string_view>

namespace OrvikGames::Tamsic {

// None unless the whole text is a number that fits. It may begin with a minus, but with no plus and no space.
template <class Number>
std::optional<Number> ParseNumber(std::string_view text) {
  Number number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return number;
}

}  // namespace OrvikGames::Tamsic
