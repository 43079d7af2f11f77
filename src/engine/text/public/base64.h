#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace OrvikGames::Tamsic {

using Bytes = std::vector<std::uint8_t>;

std::string ToBase64(std::span<const std::uint8_t> bytes);
// Padding at the end may be missing. Throws std::invalid_argument.
Bytes FromBase64(std::string_view text);

}  // namespace OrvikGames::Tamsic
