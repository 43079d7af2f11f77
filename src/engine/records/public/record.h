#pragma once

#include <bit>
#include <concepts>
#include <cstddef>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>

#include "engine/records/json.h"
#include "engine/records/ordered_map.h"
#include "engine/records/value_tables.h"
#include "engine/records/value_type.h"

namespace OrvikGames::Tamsic {

// A record names its fields once, with their JSON keys:
//
//   struct Deck {
//     std::string id;
//     std::optional<int> rank;
//     std::vector<Card> cards;
//
//     static void Describe(Fields<Deck>& fields) {
//       fields("id", &Deck::id)("rank", &Deck::rank)("cards", &Deck::cards);
//     }
//   };
//
// and can then be read, written and compared:
//
//   const auto deck = FromJsonText<Deck>(answer);
//
// Describe may also be declared here and written in a .cpp file, which compiles faster where many files use the record.
//
// A field is a bool, an int, a 64-bit integer, a float, a double, a text, an enum, an Instant, Bytes, a Json, or
// another record; or an optional, a shared pointer, a list or an OrderedMap of these.
//
// Reading: keys match in their exact letter case first, then in any; unknown ones are skipped. What is absent keeps its
// default. A null empties an optional, a shared pointer, a text or a Json, and leaves all else as it was; null entries
// of lists and maps are left out where the type has no place for them. Lists and maps are replaced as a whole; a key
// that occurs twice in a map is an error.
// Writing: fields in their order, empty optionals and pointers as null.
template <class T>
class Fields {
 public:
  explicit Fields(RecordType& type) : type_(type) {}

  // The key must live as long as the program, as a literal does.
  template <class Value, class Owner>
  Fields& operator()(std::string_view key, Value Owner::*member, const FieldRules& rules = {}) {
    type_.Add({key, OffsetOf<Value>(member), &value_type_of<Value>, rules});
    return *this;
  }

  // The fields of a base record, at this place in the order.
  template <Record Base>
  requires std::derived_from<T, Base> Fields& Inherit() {
    const std::size_t offset = OffsetOf<char>(std::bit_cast<char Base::*>(std::ptrdiff_t{0}));
    for (RecordField field : RecordTypeOf<Base>().fields) {
      field.offset += offset;
      type_.Add(field);
    }
    return *this;
  }

  // The record, and all that lies in it, is read under exact keys and enum names only, and entries of its lists that
  // are of another kind than the list are left out. A null leaves an optional number or flag as it was. Meant for large
  // tables.
  Fields& ExactKeys() {
    type_.exact_keys = true;
    return *this;
  }

  // A shared pointer to this record is read as one of the subtypes, which the text under `key` selects. It stays empty
  // where there is no such text; an unknown one throws. The subtypes must be complete, so this belongs in a .cpp file.
  Fields& SubtypesBy(std::string_view key) {
    type_.subtype_key = key;
    return *this;
  }
  template <Record Derived>
  requires std::derived_from<Derived, T> Fields& Subtype(std::string_view name) {
    type_.subtypes.push_back({name, &RecordTypeOf<Derived>,
                              [](void* shared) -> void* {
                                auto made = std::make_shared<Derived>();
                                void* const record = made.get();
                                *static_cast<std::shared_ptr<T>*>(shared) = std::move(made);
                                return record;
                              },
                              [](const void* base) -> const void* {
                                const T& record = *static_cast<const T*>(base);
                                return typeid(record) == typeid(Derived) ? static_cast<const Derived*>(&record)
                                                                         : nullptr;
                              }});
    return *this;
  }

 private:
  // In the ABI of all our platforms, a pointer to a data member is its offset.
  template <class Value>
  static std::size_t OffsetOf(Value T::*member) {
    return static_cast<std::size_t>(std::bit_cast<std::ptrdiff_t>(member));
  }

  RecordType& type_;
};

template <Record T>
void DescribeRecord(RecordType& type) {
  Fields<T> fields(type);
  T::Describe(fields);
}

template <Record T>
const RecordType& RecordTypeOf() {
  static const RecordType& type = RecordType::Make(&DescribeRecord<T>);
  return type;
}

// Records, lists, maps and single values from and to JSON. What does not fit throws JsonError.

template <class T>
T FromJsonText(std::string_view text) {
  T value{};
  value_type_of<T>.ReadText(text, &value);
  return value;
}

template <class T>
T FromJson(const Json& json) {
  T value{};
  value_type_of<T>.Read(json, &value);
  return value;
}

// For a text that somebody else wrote, as players do inside their messages: empty when it cannot be read.
template <class T>
std::optional<T> TryFromJsonText(std::string_view text) {
  try {
    return FromJsonText<T>(text);
  } catch (const JsonError&) {
    return std::nullopt;
  }
}

template <class T>
Json ToJson(const T& value) {
  return value_type_of<T>.Write(&value);
}

template <class T>
std::string ToJsonText(const T& value) {
  return ToText(ToJson(value));
}

// Any value that can be written as JSON, on its way through an interface. It must outlive this view.
class AnyValue {
 public:
  template <class T>
  AnyValue(const T& value) : type_(value_type_of<T>), value_(&value) {}

  Json ToJson() const { return type_.Write(value_); }

 private:
  const ValueType& type_;
  const void* value_;
};

// Looks at the fields. Code of other namespaces, such as std::optional, finds this for all records but those in an
// unnamed namespace.
template <Record T>
bool operator==(const T& left, const T& right) {
  return value_type_of<T>.Equal(&left, &right);
}

}  // namespace OrvikGames::Tamsic
