#pragma once

#include <iterator>

namespace OrvikGames::Tamsic {

// For an index that a server or a client has named: null if the list has no such element.
template <class List>
auto* At(List& list, int index) {
  return index >= 0 && index < std::ssize(list) ? &list[index] : nullptr;
}

}  // namespace OrvikGames::Tamsic
