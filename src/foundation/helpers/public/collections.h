#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <type_traits>

namespace OrvikGames::Tamsic {

// For the maps of the standard library, and for ours: OrderedMap, HttpHeaders.
template <class Map, class Key, class Value>
auto GetValueOrDefault(const Map& map, const Key& key, const Value& default_value) {
  const auto* const found = [&] {
    if constexpr (requires { map.Find(key); }) {
      return map.Find(key);
    } else {
      const auto entry = map.find(key);
      return entry == map.end() ? nullptr : &entry->second;
    }
  }();
  return found ? *found : std::remove_cvref_t<decltype(*found)>(default_value);
}

// Compares and hashes objects by identity, whatever they hold.
template <class T>
struct ReferenceComparer {
  bool operator()(const T& left, const T& right) const { return std::addressof(left) == std::addressof(right); }
  std::size_t operator()(const T& object) const { return std::hash<const T*>()(std::addressof(object)); }
};

}  // namespace OrvikGames::Tamsic
