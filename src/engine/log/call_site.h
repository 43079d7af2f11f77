#pragma once

#include <string>

namespace OrvikGames::Tamsic {

// The function around an address in the running program, with its file and line where they are known. What the compiler
// has inlined there comes first, a line each.
std::string CallSite(const void* address);

}  // namespace OrvikGames::Tamsic
