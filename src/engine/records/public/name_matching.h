#pragma once

#include <span>
#include <string_view>

namespace OrvikGames::Tamsic {

// The name that was probably meant, where `name` is none of them; empty when none comes near.
std::string_view NearestName(std::string_view name, std::span<const std::string_view> names);

}  // namespace OrvikGames::Tamsic
