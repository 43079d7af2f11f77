#pragma once

#include <string>

namespace OrvikGames::Tamsic {

// A function or type as it is written in the code, from the name that the compiler gave it. Other names stay as they
// are.
std::string Demangle(const char* name);

}  // namespace OrvikGames::Tamsic
