#include "engine/text/demangle.h"

#include <cstdlib>
#include <memory>

#include <cxxabi.h>

namespace OrvikGames::Tamsic {

std::string Demangle(const char* name) {
  int status = 0;
  const std::unique_ptr<char, decltype(&std::free)> text(abi::__cxa_demangle(name, nullptr, nullptr, &status),
                                                         &std::free);
  return status == 0 ? text.get() : name;
}

}  // namespace OrvikGames::Tamsic
