#pragma once

#include <string>
#include <typeindex>

namespace OrvikGames::Tamsic {

// A type for a message. Contracts are known by the type of their pointers, and named without the asterisk.
std::string TypeName(std::type_index type);

}  // namespace OrvikGames::Tamsic
