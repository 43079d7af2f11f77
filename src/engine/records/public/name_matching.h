#pragma once

#include <span>
#include <string>
#include <string_view>

namespace OrvikGames::Tamsic {

// The name that was probably meant, where `name` is none of them; empty when none comes near.
std::string_view NearestName(std::string_view name, std::span<const std::string_view> names);

// "Unknown field 'colur'. Did you mean 'colour'?"
std::string UnknownName(std::string_view what, std::string_view name, std::span<const std::string_view> known);

}  // namespace OrvikGames::Tamsic
