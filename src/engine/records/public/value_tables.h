/*
 * Gives the C++ types that a record can hold a constant ValueType table, chosen at compile time
 * through value_type_of. A table names a kind and a size, and where the kind alone does not say
 * how to reach the value, it adds plain functions on untyped pointers. Holders point to the table
 * of what they hold, so a list of optional records becomes a chain that ordinary code can follow.
 * To fill a holder, that code calls renew, then held for the new addresses; a map also needs index
 * once its keys are set.
 */
#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/records/enum_names.h"
#include "engine/records/json.h"
#include "engine/records/ordered_map.h"
#include "engine/records/value_type.h"
#include "engine/text/base64.h"
#include "engine/time/time.h"

// The table of every type that a record can hold. Who writes a record needs only record.h.

namespace OrvikGames::Tamsic {

template <class T>
class Fields;

template <class T>
concept Record = requires(Fields<T>& fields) {
  T::Describe(fields);
};

// Tables keep the address of this function and not its result, so a description is fetched only
// when it is asked for, and a record can hold a list of its own type.
template <Record T>
const RecordType& RecordTypeOf();

// A type that travels as a text specialises this with Parse, which may throw std::invalid_argument, and ToText.
template <class T>
struct TextForm;

template <>
struct TextForm<Instant> {
  static Instant Parse(std::string_view text) { return Instant::Parse(text); }
  static std::string ToText(Instant instant) { return instant.ToLocalText(); }
};

template <>
struct TextForm<Bytes> {
  static Bytes Parse(std::string_view text) { return FromBase64(text); }
  static std::string ToText(const Bytes& bytes) { return ToBase64(bytes); }
};

template <class T>
void CopyValue(const void* from, void* to) {
  *static_cast<T*>(to) = *static_cast<const T*>(from);
}

template <class T>
bool CompareValue(const void* left, const void* right) {
  return *static_cast<const T*>(left) == *static_cast<const T*>(right);
}

template <class T>
struct TextFormAccess {
  // The value is assigned only after Parse has returned, so a text that makes Parse throw leaves
  // the old value as it was.
  static void Parse(std::string_view text, void* value) { *static_cast<T*>(value) = TextForm<T>::Parse(text); }
  static std::string Print(const void* value) { return TextForm<T>::ToText(*static_cast<const T*>(value)); }
};

// A type that holds no others, or a record.
template <class T>
constexpr ValueType PlainValue() {
  // The text form is asked for first, so an enum or a record that has one travels as a text and
  // its names or fields are not used.
  if constexpr (requires { TextForm<T>::Parse(std::string_view()); }) {
    return {.kind = ValueType::Kind::TextForm,
            .size = sizeof(T),
            .parse = &TextFormAccess<T>::Parse,
            .print = &TextFormAccess<T>::Print,
            .equal = &CompareValue<T>,
            .copy = &CopyValue<T>};
  } else if constexpr (std::is_enum_v<T>) {
    // The reader and the writer move an enum as the bytes of an int, without knowing its type, so
    // an enum held by a record must be as wide as an int.
    return {.kind = ValueType::Kind::Enum, .size = sizeof(T), .names = &EnumTableOf<T>};
  } else {
    static_assert(Record<T>, "a record cannot hold this type: it needs a Describe(Fields<T>&) or a TextForm");
    return {.kind = ValueType::Kind::Record, .size = sizeof(T), .record = &RecordTypeOf<T>};
  }
}

template <class T>
inline constexpr ValueType value_type_of = PlainValue<T>();

// A full specialisation goes before the partial one for vectors below, so Bytes travels as one
// Base64 text even if it is itself a vector.
template <>
inline constexpr ValueType value_type_of<Bytes> = PlainValue<Bytes>();
template <>
inline constexpr ValueType value_type_of<bool>{.kind = ValueType::Kind::Flag, .size = sizeof(bool)};
template <>
inline constexpr ValueType value_type_of<std::int32_t>{.kind = ValueType::Kind::Int32, .size = sizeof(std::int32_t)};
template <>
inline constexpr ValueType value_type_of<std::int64_t>{.kind = ValueType::Kind::Int64, .size = sizeof(std::int64_t)};
template <>
inline constexpr ValueType value_type_of<float>{.kind = ValueType::Kind::Float, .size = sizeof(float)};
template <>
inline constexpr ValueType value_type_of<double>{.kind = ValueType::Kind::Double, .size = sizeof(double)};
template <>
inline constexpr ValueType value_type_of<std::string>{.kind = ValueType::Kind::Text, .size = sizeof(std::string)};
template <>
inline constexpr ValueType value_type_of<Json>{.kind = ValueType::Kind::Json, .size = sizeof(Json)};
// A vector of bool packs its flags into bits and gives no address for a single one, so ListAccess
// cannot serve it, and this kind has neither held nor renew.
template <>
inline constexpr ValueType value_type_of<std::vector<bool>>{.kind = ValueType::Kind::Flags,
                                                            .size = sizeof(std::vector<bool>)};

template <class T>
struct OptionalAccess {
  static HeldValues Get(const void* holder) {
    const auto& optional = *static_cast<const std::optional<T>*>(holder);
    return optional ? HeldValues{&*optional, 1} : HeldValues{};
  }
  // Emptying first means that the new value starts from its defaults and keeps nothing of the old
  // one. A count above one still gives one value.
  static void Renew(void* holder, std::size_t count) {
    auto& optional = *static_cast<std::optional<T>*>(holder);
    optional.reset();
    if (count > 0) optional.emplace();
  }
};

template <class T>
inline constexpr ValueType value_type_of<std::optional<T>>{.kind = ValueType::Kind::Optional,
                                                           .size = sizeof(std::optional<T>),
                                                           .held_type = &value_type_of<T>,
                                                           .held = &OptionalAccess<T>::Get,
                                                           .renew = &OptionalAccess<T>::Renew};

template <class T>
struct SharedAccess {
  static HeldValues Get(const void* holder) {
    const auto& shared = *static_cast<const std::shared_ptr<T>*>(holder);
    return shared ? HeldValues{shared.get(), 1} : HeldValues{};
  }
  // Lets go of the old object instead of changing it, so other owners keep theirs untouched.
  static void Renew(void* holder, std::size_t count) {
    auto& shared = *static_cast<std::shared_ptr<T>*>(holder);
    shared.reset();
    // An abstract base comes only in its subtypes.
    if constexpr (std::default_initializable<std::remove_const_t<T>>) {
      if (count > 0) shared = std::make_shared<std::remove_const_t<T>>();
    }
  }
};

// The new object is made without const even when T is const, so the reader may write into it. With
// copy set, ValueType::Copy shares the pointer, while Equal and Write go on to the object.
template <class T>
inline constexpr ValueType value_type_of<std::shared_ptr<T>>{.kind = ValueType::Kind::Shared,
                                                             .size = sizeof(std::shared_ptr<T>),
                                                             .copy = &CopyValue<std::shared_ptr<T>>,
                                                             .held_type = &value_type_of<std::remove_const_t<T>>,
                                                             .held = &SharedAccess<T>::Get,
                                                             .renew = &SharedAccess<T>::Renew};

template <class T>
struct ListAccess {
  static HeldValues Get(const void* holder) {
    const auto& list = *static_cast<const std::vector<T>*>(holder);
    return {list.data(), list.size(), sizeof(T)};
  }
  // Swaps in a vector of new default values, so addresses that Get gave before must not be used
  // afterwards.
  static void Renew(void* holder, std::size_t count) {
    std::vector<T>(count).swap(*static_cast<std::vector<T>*>(holder));
  }
};

template <class T>
inline constexpr ValueType value_type_of<std::vector<T>>{.kind = ValueType::Kind::List,
                                                         .size = sizeof(std::vector<T>),
                                                         .held_type = &value_type_of<T>,
                                                         .held = &ListAccess<T>::Get,
                                                         .renew = &ListAccess<T>::Renew};

template <class Key, class T>
struct OrderedMapAccess {
  using Map = OrderedMap<Key, T>;

  // Key and value lie in the same entry, so one stride leads from either to its next. An empty map
  // returns early because front needs an entry.
  static HeldValues Get(const void* holder) {
    const auto& entries = static_cast<const Map*>(holder)->entries_;
    if (entries.empty()) return {};
    return {&entries.front().value_, entries.size(), sizeof(entries.front()), &entries.front().key_};
  }
  // Puts in new entries but does not touch the index, which still belongs to the old ones until
  // Index is called.
  static void Renew(void* holder, std::size_t count) {
    std::vector<typename Map::Entry>(count).swap(static_cast<Map*>(holder)->entries_);
  }
  static bool Index(void* holder) {
    Map& map = *static_cast<Map*>(holder);
    return map.index_.Rebuild(map.Keys());
  }
};

template <class Key, class T>
inline constexpr ValueType value_type_of<OrderedMap<Key, T>>{.kind = ValueType::Kind::Map,
                                                             .size = sizeof(OrderedMap<Key, T>),
                                                             .held_type = &value_type_of<T>,
                                                             .held = &OrderedMapAccess<Key, T>::Get,
                                                             .renew = &OrderedMapAccess<Key, T>::Renew,
                                                             .key = &value_type_of<Key>,
                                                             .index = &OrderedMapAccess<Key, T>::Index};

}  // namespace OrvikGames::Tamsic
