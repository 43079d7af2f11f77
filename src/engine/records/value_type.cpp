/*
 * Writes, compares and copies values that are known only by address, led by their ValueType
 * tables. Each of the three switches over the kind, handles plain values on the spot and goes down
 * through held types or record fields for the rest. Write and Equal first find out which subtype a
 * record really is, whereas Copy follows the declared type and lets shared pointers share their
 * object. The fields of a record type are gathered and searched here too.
 */
#include "engine/records/value_type.h"

#include <algorithm>
#include <cstring>

#include "engine/records/name_matching.h"
#include "engine/records/value_tables.h"
#include "engine/text/letter_case.h"

namespace OrvikGames::Tamsic {
namespace {

using Kind = ValueType::Kind;

template <class T>
const T& As(const void* value) {
  return *static_cast<const T*>(value);
}

int EnumValue(const void* value) {
  int number = 0;
  std::memcpy(&number, value, sizeof number);
  return number;
}

// The form is a field's wish for its enums. It goes down through optionals, pointers, lists and
// map values, but not into a record, whose fields bring their own.
Json Write(const ValueType& type, std::optional<EnumForm> form, const void* value);

Json WriteEnum(const EnumTable& names, EnumForm form, int value) {
  const EnumMember* member = form == EnumForm::Name ? names.Find(value) : nullptr;
  return member ? Json(member->JsonName()) : Json(value);
}

// Keys in JSON must be texts: a text is used as it is, and the number 12 becomes "12", which
// ReadKey turns back into a number. Enum keys ask for the name whatever the form of the field.
std::string WriteKey(const ValueType& type, const void* key) {
  const Json json = Write(type, EnumForm::Name, key);
  return json.AsText() ? *json.AsText() : ToText(json);
}

// A record as what it really is, where its declared type has subtypes.
struct ActualRecord {
  ActualRecord(const RecordType& declared_type, const void* declared_record)
      : type(&declared_type), record(declared_record) {
    // The loop does not stop at the first match, so where several subtypes fit, the last one
    // listed wins.
    for (const RecordSubtype& subtype : declared_type.subtypes) {
      if (const void* derived = subtype.cast(declared_record)) {
        type = &subtype.record();
        record = derived;
      }
    }
  }

  const RecordType* type;
  const void* record;
};

Json WriteRecord(const ActualRecord& actual) {
  Json::Object object;
  object.Reserve(actual.type->fields.size());
  for (const RecordField& field : actual.type->fields) {
    Json& value = object[field.key] = Write(*field.type, field.rules.form, field.In(actual.record));
    if (field.rules.null_if_empty && value.AsText() && value.AsText()->empty()) value = nullptr;
  }
  return object;
}

Json Write(const ValueType& type, std::optional<EnumForm> form, const void* value) {
  switch (type.kind) {
    case Kind::Flag:
      return As<bool>(value);
    case Kind::Int32:
      return As<std::int32_t>(value);
    case Kind::Int64:
      return As<std::int64_t>(value);
    case Kind::Float:
      return As<float>(value);
    case Kind::Double:
      return As<double>(value);
    case Kind::Text:
      return As<std::string>(value);
    case Kind::Json:
      return As<Json>(value);
    case Kind::Enum:
      return WriteEnum(type.names(), form.value_or(type.names().form), EnumValue(value));
    case Kind::TextForm:
      return type.print(value);
    case Kind::Record:
      return WriteRecord({type.record(), value});
    case Kind::Optional:
    case Kind::Shared: {
      const HeldValues held = type.held(value);
      return held.count == 0 ? Json() : Write(*type.held_type, form, held.values);
    }
    case Kind::List: {
      const HeldValues held = type.held(value);
      Json::List list(held.count);
      for (std::size_t i = 0; i < held.count; ++i) list[i] = Write(*type.held_type, form, held.Value(i));
      return list;
    }
    case Kind::Flags: {
      const auto& flags = As<std::vector<bool>>(value);
      return Json::List(flags.begin(), flags.end());
    }
    case Kind::Map: {
      const HeldValues held = type.held(value);
      Json::Object object;
      object.Reserve(held.count);
      for (std::size_t i = 0; i < held.count; ++i) {
        object[WriteKey(*type.key, held.Key(i))] = Write(*type.held_type, form, held.Value(i));
      }
      return object;
    }
    case Kind::Link:
      throw JsonError("a link has no form in JSON");
  }
  return {};
}

// Types are compared by address, and before the fields, because the offsets of one type mean
// nothing in a record of another.
bool EqualRecords(const ActualRecord& left, const ActualRecord& right) {
  return left.type == right.type && std::ranges::all_of(left.type->fields, [&](const RecordField& field) {
           return field.type->Equal(field.In(left.record), field.In(right.record));
         });
}

// Compares by content, so two shared pointers to equal objects are equal. It goes entry by entry
// in order, so maps with the same entries in another order differ.
bool EqualHolders(const ValueType& type, const void* left, const void* right) {
  const HeldValues left_values = type.held(left);
  const HeldValues right_values = type.held(right);
  if (left_values.count != right_values.count) return false;
  for (std::size_t i = 0; i < left_values.count; ++i) {
    if (type.key && !type.key->Equal(left_values.Key(i), right_values.Key(i))) return false;
    if (!type.held_type->Equal(left_values.Value(i), right_values.Value(i))) return false;
  }
  return true;
}

// The two holders must not be the same one, since renew throws away what the target held before
// the originals are read. A map gets its index last, when the copied keys are in place.
void CopyHolder(const ValueType& type, const void* from, void* to) {
  const HeldValues originals = type.held(from);
  type.renew(to, originals.count);
  const HeldValues copies = type.held(to);
  for (std::size_t i = 0; i < originals.count; ++i) {
    if (type.key) type.key->Copy(originals.Key(i), const_cast<void*>(copies.Key(i)));
    type.held_type->Copy(originals.Value(i), const_cast<void*>(copies.Value(i)));
  }
  if (type.index) type.index(to);
}

bool HoldsLists(const ValueType& type) {
  switch (type.kind) {
    case Kind::List:
    case Kind::Flags:
    case Kind::Map:
    // Stopping at a shared pointer also ends the search for a record that points to its own type,
    // which would otherwise go round without end.
    case Kind::Shared:
      return true;
    case Kind::Optional:
      return HoldsLists(*type.held_type);
    case Kind::Record:
      return type.record().HoldsLists();
    default:
      return false;
  }
}

}  // namespace

Json ValueType::Write(const void* value) const {
  return Tamsic::Write(*this, std::nullopt, value);
}

bool ValueType::Equal(const void* left, const void* right) const {
  // Saves the walk where two pointers share one object. It also makes a NaN equal to itself at the
  // same address, though two separate NaN values differ.
  if (left == right) return true;
  switch (kind) {
    case Kind::Flag:
      return As<bool>(left) == As<bool>(right);
    case Kind::Int32:
      return As<std::int32_t>(left) == As<std::int32_t>(right);
    case Kind::Int64:
      return As<std::int64_t>(left) == As<std::int64_t>(right);
    case Kind::Float:
      return As<float>(left) == As<float>(right);
    case Kind::Double:
      return As<double>(left) == As<double>(right);
    case Kind::Text:
      return As<std::string>(left) == As<std::string>(right);
    case Kind::Json:
      return As<Json>(left) == As<Json>(right);
    case Kind::Enum:
      return EnumValue(left) == EnumValue(right);
    case Kind::TextForm:
    case Kind::Link:
      return equal(left, right);
    case Kind::Record:
      return EqualRecords({record(), left}, {record(), right});
    case Kind::Flags:
      return As<std::vector<bool>>(left) == As<std::vector<bool>>(right);
    case Kind::Optional:
    case Kind::Shared:
    case Kind::List:
    case Kind::Map:
      return EqualHolders(*this, left, right);
  }
  return false;
}

void ValueType::Copy(const void* from, void* to) const {
  switch (kind) {
    case Kind::Flag:
      return CopyValue<bool>(from, to);
    case Kind::Int32:
    case Kind::Float:
    case Kind::Enum:
      std::memcpy(to, from, sizeof(std::int32_t));
      return;
    case Kind::Int64:
    case Kind::Double:
      std::memcpy(to, from, sizeof(std::int64_t));
      return;
    case Kind::Text:
      return CopyValue<std::string>(from, to);
    case Kind::Json:
      return CopyValue<Json>(from, to);
    case Kind::Flags:
      return CopyValue<std::vector<bool>>(from, to);
    case Kind::TextForm:
    case Kind::Shared:
    case Kind::Link:
      // For a shared pointer this copies the pointer, so both records refer to the same object;
      // CopyHolder would make a second one.
      return copy(from, to);
    case Kind::Record:
      return record().Copy(from, to);
    case Kind::Optional:
    case Kind::List:
    case Kind::Map:
      return CopyHolder(*this, from, to);
  }
}

void RecordType::Copy(const void* from, void* to) const {
  for (const RecordField& field : fields) field.type->Copy(field.In(from), field.In(to));
}

const RecordType& RecordType::Make(void (*describe)(RecordType& type)) {
  // Left on the heap for good, so pointers to its fields stay valid even while statics are
  // destroyed at exit.
  auto& type = *new RecordType;
  describe(type);
  return type;
}

void RecordType::Add(const RecordField& field) {
  // Growing the vector can move the fields, so pointers from Find may be kept only once the
  // description is complete. The order of the calls is the order in which fields are written.
  fields.push_back(field);
}

const RecordField* RecordType::Find(std::string_view key, LetterCase letter_case) const {
  // The exact key is looked for among all fields before letter case is ignored. With fields id and
  // ID, the key ID gives the second, and Id gives the first that matches, id.
  auto field = std::ranges::find(fields, key, &RecordField::key);
  if (field == fields.end() && letter_case == LetterCase::Any) {
    field =
        std::ranges::find_if(fields, [&](const RecordField& candidate) { return EqualsInAnyCase(candidate.key, key); });
  }
  return field == fields.end() ? nullptr : &*field;
}

std::vector<std::string_view> RecordType::Keys() const {
  std::vector<std::string_view> keys;
  for (const RecordField& field : fields) keys.push_back(field.key);
  return keys;
}

std::string_view RecordType::NearestKey(std::string_view key) const {
  return NearestName(key, Keys());
}

bool RecordType::HoldsLists() const {
  // The two functions named HoldsLists call each other for records inside records, which ends
  // because a C++ object cannot contain itself by value.
  return std::ranges::any_of(fields, [](const RecordField& field) { return Tamsic::HoldsLists(*field.type); });
}

}  // namespace OrvikGames::Tamsic
