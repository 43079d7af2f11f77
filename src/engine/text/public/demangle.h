#pragma once

#include <string>
#include <typeindex>

namespace OrvikGames::Tamsic {

// A function or type as it is written in the code, from the name that the compiler gave it. Other names stay as they
// are.
std::string Demangle(const char* name);

// A type as our own code calls it. For a pointer, the type that it points to.
std::string TypeName(std::type_index type);

}  // namespace OrvikGames::Tamsic
