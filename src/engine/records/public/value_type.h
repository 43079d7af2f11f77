#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/records/enum_names.h"
#include "engine/records/json.h"

namespace OrvikGames::Tamsic {

struct LinkType;
struct RecordType;

// What an optional, a shared pointer, a list or a map holds: values that lie `stride` bytes apart, and so do their
// keys.
struct HeldValues {
  const void* values = nullptr;
  std::size_t count = 0;
  std::size_t stride = 0;
  const void* keys = nullptr;

  const void* Value(std::size_t position) const { return static_cast<const char*>(values) + position * stride; }
  const void* Key(std::size_t position) const { return static_cast<const char*>(keys) + position * stride; }
};

// How values of one C++ type are reached. There is one constant table per type, made in value_tables.h, so that
// ordinary code can read, write and compare them all: with hundreds of records, a template for each would take minutes
// to compile.
struct ValueType {
  enum class Kind {
    Flag,
    Int32,
    Int64,
    Float,
    Double,
    Text,
    Json,
    Enum,
    TextForm,
    Record,
    Optional,
    Shared,
    List,
    Flags,
    Map,
    Link
  };

  Kind kind;
  std::size_t size = 0;

  const EnumTable& (*names)() = nullptr;    // Enum
  const RecordType& (*record)() = nullptr;  // Record

  // TextForm: a type with a text form of its own.
  void (*parse)(std::string_view text, void* value) = nullptr;
  std::string (*print)(const void* value) = nullptr;
  bool (*equal)(const void* left, const void* right) = nullptr;  // also Link
  void (*copy)(const void* from, void* to) = nullptr;            // also Link and Shared

  // Link: leads out of the record, to an asset or a scene object. Authored files can set it; JSON cannot hold it.
  const LinkType* link = nullptr;

  // Optional, Shared, List and Map hold values of another type.
  const ValueType* held_type = nullptr;
  HeldValues (*held)(const void* holder) = nullptr;
  // Replaces what is held by `count` new values.
  void (*renew)(void* holder, std::size_t count) = nullptr;

  // Map: the keys are texts, numbers or enums.
  const ValueType* key = nullptr;
  // To be called once the keys of new values are set. Returns false when one of them occurs twice.
  bool (*index)(void* map) = nullptr;

  // These read, write and compare one value. What does not fit throws JsonError.
  void Read(const Json& json, void* value) const;
  void ReadText(std::string_view text, void* value) const;
  Json Write(const void* value) const;
  bool Equal(const void* left, const void* right) const;
  // What shared pointers point to stays shared.
  void Copy(const void* from, void* to) const;
};

struct FieldRules {
  // How the field writes its enums, where that differs from the enum's own form.
  std::optional<EnumForm> form = {};
  // An enum name that nobody knows leaves the default in place instead of failing; as a key of a map, it is left out.
  bool allow_unknown_names = false;
  // The field stays at its default where its record is read under exact keys.
  bool skip_under_exact_keys = false;
  // For shared pointers that nobody should have to check: a null leaves one as it was, and is no entry of a list or
  // map.
  bool never_null = false;
  // An empty text is written as null.
  bool null_if_empty = false;
};

struct RecordField {
  std::string_view key;
  std::size_t offset;
  const ValueType* type;
  FieldRules rules;

  void* In(void* record) const { return static_cast<char*>(record) + offset; }
  const void* In(const void* record) const { return static_cast<const char*>(record) + offset; }

  // Sets the field of the record from a plain text, as it stands in an attribute: numbers, flags, texts and enum names
  // as they are, anything else as JSON. Throws JsonError.
  void SetFromText(void* record, std::string_view text) const;
  // Reads the field of a new record, come what may: whatever in it does not fit keeps its default and is noted. Every
  // entry of a list keeps its place, also a null.
  void ReadWhatFits(const Json& json, void* record, std::vector<JsonError>& misfits) const;
};

struct RecordSubtype {
  std::string_view name;
  const RecordType& (*record)();
  // Fills a shared pointer to the base with a new record of the subtype, and gives that record.
  void* (*renew)(void* shared);
  // The record as one of the subtype; null if it is another.
  const void* (*cast)(const void* base);
};

// What one record type says about itself, built once per process.
struct RecordType {
  std::vector<RecordField> fields;
  bool exact_keys = false;
  std::string_view subtype_key;
  std::vector<RecordSubtype> subtypes;

  // Lives until the process ends.
  static const RecordType& Make(void (*describe)(RecordType& type));
  void Add(const RecordField& field);

  // Null when there is no such field.
  const RecordField* Find(std::string_view key, LetterCase letter_case = LetterCase::Any) const;
  std::vector<std::string_view> Keys() const;
  // The key that was probably meant; empty when none comes near.
  std::string_view NearestKey(std::string_view key) const;
  // Whether the record, or a record inside it, holds a list, a map or a shared pointer.
  bool HoldsLists() const;
  // Copies the fields, and nothing else of the object.
  void Copy(const void* from, void* to) const;
};

}  // namespace OrvikGames::Tamsic
