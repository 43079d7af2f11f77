#pragma once

#include <bit>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace OrvikGames::Tamsic {

// The keys of a map, which lie `stride` bytes apart.
template <class Key>
struct KeyList {
  const Key* first;
  std::size_t count;
  std::size_t stride;

  const Key& operator[](std::size_t position) const {
    return *reinterpret_cast<const Key*>(reinterpret_cast<const char*>(first) + position * stride);
  }
};

// Finds keys in the list of an OrderedMap. It knows nothing of the values, so that all maps share its code.
template <class Key>
class KeyIndex {
 public:
  using View = std::conditional_t<std::same_as<Key, std::string>, std::string_view, Key>;

  // The first position of the key; the count of keys when there is none.
  std::size_t Find(View key, KeyList<Key> keys) const;
  // To be called after a key was added at the end.
  void AddLast(KeyList<Key> keys);
  // To be called after any other change. Returns false when a key occurs twice.
  bool Rebuild(KeyList<Key> keys);

 private:
  // Up to here, comparing all keys is as fast as hashing one.
  static constexpr std::size_t greatest_unindexed_count = 16;
  static constexpr std::uint32_t empty = static_cast<std::uint32_t>(-1);

  struct Slot {
    std::uint32_t hash = 0;
    std::uint32_t position = empty;
  };

  static std::uint32_t Hash(View key);
  // Returns false when the key has a place already.
  bool Place(KeyList<Key> keys, std::size_t position);

  std::vector<Slot> slots_;  // none for a small map; otherwise a power of two, at most half of them taken
};

template <class Key>
std::size_t KeyIndex<Key>::Find(View key, KeyList<Key> keys) const {
  if (slots_.empty()) {
    std::size_t position = 0;
    while (position < keys.count && keys[position] != key) ++position;
    return position;
  }
  const std::uint32_t hash = Hash(key);
  const std::size_t mask = slots_.size() - 1;
  for (std::size_t i = hash & mask; slots_[i].position != empty; i = (i + 1) & mask) {
    if (slots_[i].hash == hash && keys[slots_[i].position] == key) return slots_[i].position;
  }
  return keys.count;
}

template <class Key>
void KeyIndex<Key>::AddLast(KeyList<Key> keys) {
  if (keys.count <= greatest_unindexed_count) return;
  if (keys.count * 2 > slots_.size()) {
    Rebuild(keys);
  } else {
    Place(keys, keys.count - 1);
  }
}

template <class Key>
bool KeyIndex<Key>::Rebuild(KeyList<Key> keys) {
  const bool is_large = keys.count > greatest_unindexed_count;
  slots_.assign(is_large ? std::bit_ceil(keys.count * 3) : 0, Slot());
  bool all_differ = true;
  for (std::size_t position = 0; position < keys.count; ++position) {
    all_differ &= is_large ? Place(keys, position) : Find(keys[position], keys) == position;
  }
  return all_differ;
}

template <class Key>
std::uint32_t KeyIndex<Key>::Hash(View key) {
  // Numbers hash to themselves, which would crowd neighbouring slots.
  return static_cast<std::uint32_t>((std::hash<View>()(key) * 0x9E37'79B9'7F4A'7C15) >> 32);
}

template <class Key>
bool KeyIndex<Key>::Place(KeyList<Key> keys, std::size_t position) {
  const std::uint32_t hash = Hash(keys[position]);
  std::size_t i = hash & (slots_.size() - 1);
  for (; slots_[i].position != empty; i = (i + 1) & (slots_.size() - 1)) {
    if (slots_[i].hash == hash && keys[slots_[i].position] == keys[position]) return false;
  }
  slots_[i] = {hash, static_cast<std::uint32_t>(position)};
  return true;
}

extern template class KeyIndex<std::string>;

}  // namespace OrvikGames::Tamsic
