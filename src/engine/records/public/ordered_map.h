#pragma once

#include <cstddef>
#include <initializer_list>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/records/key_index.h"

namespace OrvikGames::Tamsic {

// An entry of an OrderedMap. It unpacks: for (auto& [id, card] : cards). The key of a stored entry never changes.
template <class Key, class Value>
class OrderedMapEntry {
 public:
  OrderedMapEntry() = default;
  OrderedMapEntry(Key key, Value value) : key_(std::move(key)), value_(std::move(value)) {}

  const Key& GetKey() const { return key_; }
  const Value& GetValue() const { return value_; }
  Value& GetValue() { return value_; }

  bool operator==(const OrderedMapEntry&) const = default;

 private:
  template <class, class>
  friend class OrderedMap;
  template <class, class>
  friend struct OrderedMapAccess;

  Key key_{};
  Value value_{};
};

template <std::size_t index, class Key, class Value>
auto& get(OrderedMapEntry<Key, Value>& entry) {
  if constexpr (index == 0) {
    return entry.GetKey();
  } else {
    return entry.GetValue();
  }
}
template <std::size_t index, class Key, class Value>
const auto& get(const OrderedMapEntry<Key, Value>& entry) {
  if constexpr (index == 0) {
    return entry.GetKey();
  } else {
    return entry.GetValue();
  }
}

// A map that keeps its entries in the order in which they were added. Looking up is fast at any size; erasing moves all
// later entries. Maps are equal when their entries are, order included.
template <class Key, class Value>
class OrderedMap {
 public:
  using Entry = OrderedMapEntry<Key, Value>;
  using KeyView = typename KeyIndex<Key>::View;
  using value_type = Entry;
  using iterator = typename std::vector<Entry>::iterator;
  using const_iterator = typename std::vector<Entry>::const_iterator;

  OrderedMap() = default;
  // Of entries with the same key, the last gives the value.
  OrderedMap(std::initializer_list<Entry> entries) {
    for (const Entry& entry : entries) (*this)[entry.GetKey()] = entry.GetValue();
  }

  bool empty() const { return entries_.empty(); }
  std::size_t size() const { return entries_.size(); }
  const_iterator begin() const { return entries_.begin(); }
  const_iterator end() const { return entries_.end(); }
  iterator begin() { return entries_.begin(); }
  iterator end() { return entries_.end(); }

  // Null when there is no such key.
  const Value* Find(KeyView key) const {
    const std::size_t position = index_.Find(key, Keys());
    return position == entries_.size() ? nullptr : &entries_[position].value_;
  }
  Value* Find(KeyView key) { return const_cast<Value*>(std::as_const(*this).Find(key)); }
  bool Contains(KeyView key) const { return Find(key) != nullptr; }
  Value ValueOr(KeyView key, Value fallback) const {
    const Value* value = Find(key);
    return value ? *value : std::move(fallback);
  }

  // The value under the key. A new key goes to the end, with a default value.
  Value& operator[](KeyView key) {
    if (Value* value = Find(key)) return *value;
    entries_.push_back({Key(key), Value()});
    index_.AddLast(Keys());
    return entries_.back().value_;
  }

  // Whether there was such a key.
  bool Erase(KeyView key) {
    const std::size_t position = index_.Find(key, Keys());
    if (position == entries_.size()) return false;
    entries_.erase(entries_.begin() + static_cast<std::ptrdiff_t>(position));
    index_.Rebuild(Keys());
    return true;
  }

  // Makes room for a known number of entries.
  void Reserve(std::size_t size) { entries_.reserve(size); }

  bool operator==(const OrderedMap& other) const { return entries_ == other.entries_; }

 private:
  template <class, class>
  friend struct OrderedMapAccess;

  KeyList<Key> Keys() const {
    return {entries_.empty() ? nullptr : &entries_.front().key_, entries_.size(), sizeof(Entry)};
  }

  KeyIndex<Key> index_;
  std::vector<Entry> entries_;  // last: assigning it may destroy the other map, where that lies inside this one
};

}  // namespace OrvikGames::Tamsic

template <class Key, class Value>
struct std::tuple_size<OrvikGames::Tamsic::OrderedMapEntry<Key, Value>> : std::integral_constant<std::size_t, 2> {};
template <std::size_t index, class Key, class Value>
struct std::tuple_element<index, OrvikGames::Tamsic::OrderedMapEntry<Key, Value>>
    : std::conditional<index == 0, const Key, Value> {};
