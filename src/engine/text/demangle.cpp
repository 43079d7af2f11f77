/*
 * Makes names readable through the demangler of the C++ ABI; for types, a table of shorter
 * spellings is then applied entry by entry.
 */
#include "engine/text/demangle.h"

#include <array>
#include <cstdlib>
#include <memory>
#include <string_view>
#include <utility>

#include <cxxabi.h>

namespace OrvikGames::Tamsic {
namespace {

constexpr std::array<std::pair<std::string_view, std::string_view>, 4> shorter_names = {{
    {"OrvikGames::Tamsic::", ""},
    {"(anonymous namespace)::", ""},
    {"std::__cxx11::basic_string<char, std::char_traits<char>, std::allocator<char> >", "std::string"},
    {"std::shared_ptr<", "Shared<"},
}};

}  // namespace

std::string Demangle(const char* name) {
  int status = 0;
  // The demangler allocates its text with malloc, so it has to go back through free.
  const std::unique_ptr<char, decltype(&std::free)> text(abi::__cxa_demangle(name, nullptr, nullptr, &status),
                                                         &std::free);
  return status == 0 ? text.get() : name;
}

std::string TypeName(std::type_index type) {
  std::string name = Demangle(type.name());
  for (const auto& [from, to] : shorter_names) {
    // The search goes on at the replacement itself, so an entry whose short form contained its
    // long form would never finish.
    for (auto at = name.find(from); at != name.npos; at = name.find(from, at)) name.replace(at, from.size(), to);
  }
  // Just one star goes: "Node**" becomes "Node*".
  if (name.ends_with('*')) name.pop_back();
  return name;
}

}  // namespace OrvikGames::Tamsic
