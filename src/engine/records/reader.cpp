/*
 * Reads values from JSON into untyped memory, led by their ValueType tables. Read goes down
 * through records, lists, maps and pointers by calling itself, mostly by way of ReadPart, which
 * gives an error its path. Without a list of misfits the first thing that does not fit throws
 * JsonError; with one it is noted and the read goes on. The readers are templates over the source,
 * so a parsed text and a finished document take the same path. Holders get their new values first
 * and are then filled in place.
 */
#include <algorithm>
#include <cmath>
#include <cstring>
#include <limits>
#include <span>
#include <utility>

#include "engine/records/loose_reading.h"
#include "engine/records/record.h"
#include "engine/text/letter_case.h"
#include "engine/text/parse_number.h"

#include "parsed_text.h"

namespace OrvikGames::Tamsic {
namespace {

using Kind = ValueType::Kind;

// Values are read from a text (TextValue) or from a document. This one gives a document the same face.
class DocumentValue {
 public:
  // Keeps only the address, so the document must outlive this value and those that EachEntry and
  // EachMember hand out.
  explicit DocumentValue(const Json& json) : json_(&json) {}

  Json::Kind GetKind() const { return json_->GetKind(); }
  bool Flag() const { return *json_->AsFlag(); }
  std::int64_t Integer() const { return *json_->AsInteger(); }
  double Number() const { return *json_->AsNumber(); }
  std::string_view Text() const { return *json_->AsText(); }

  template <class Visit>
  void EachEntry(Visit visit) const {
    for (const Json& entry : *json_->AsList()) visit(DocumentValue(entry));
  }
  template <class Visit>
  void EachMember(Visit visit) const {
    for (const auto& [key, value] : *json_->AsObject()) visit(std::string_view(key), DocumentValue(value));
  }

  Json ToJson() const { return *json_; }

 private:
  const Json* json_;
};

struct ReadRules {
  // Field and enum names must match in letter case, list entries of the wrong kind are skipped
  // where texts or records are due, and a null leaves an optional number or flag alone.
  bool exact = false;
  bool allow_unknown_names = false;
  bool never_null = false;
  // Where what does not fit is noted, instead of ending the read.
  std::vector<JsonError>* misfits = nullptr;
  // Numbers are taken for flags and texts, and entries of a list that do not fit are left out.
  bool loose = false;
};

// Unknown names and nulls are judged by the field alone, the rest comes from the surrounding read.
// These rules reach the entries of the field's list or map, but fields of an inner record bring
// their own.
ReadRules RulesOf(const RecordField& field, const ReadRules& around) {
  return {around.exact, field.rules.allow_unknown_names, field.rules.never_null, around.misfits, around.loose};
}

template <class Value>
void Read(const ValueType& type, Value json, ReadRules rules, void* target);

void Expect(Json::Kind expected, Json::Kind found) {
  if (found == expected) return;
  switch (expected) {
    case Json::Kind::Flag:
      throw JsonError("expected true or false");
    case Json::Kind::Text:
      throw JsonError("expected a text");
    case Json::Kind::List:
      throw JsonError("expected a list");
    case Json::Kind::Object:
      throw JsonError("expected an object");
    default:
      throw JsonError("expected a number");
  }
}

// Reads what lies one step further down, and adds that step to the path of an error. Returns whether it fits.
template <class Value, class Step>
bool ReadPart(const ValueType& type, Value json, ReadRules rules, void* target, Step step) {
  // Errors noted from this position on come from inside this part, so only they get the step
  // added. A bad third entry of a field sizes is first noted as [2], and the ReadPart of the field
  // turns that into .sizes[2].
  const std::size_t known = rules.misfits ? rules.misfits->size() : 0;
  bool fits = true;
  try {
    Read(type, json, rules, target);
  } catch (const JsonError& error) {
    if (!rules.misfits) throw error.Under(step());
    // Read may have put a new value into the holder before the content failed, so the holder is
    // emptied instead of keeping something half read.
    if (type.kind == Kind::Optional || type.kind == Kind::Shared) type.renew(target, 0);
    rules.misfits->push_back(error);
    fits = false;
  }
  if (rules.misfits) {
    for (JsonError& misfit : std::span(*rules.misfits).subspan(known)) misfit = misfit.Under(step());
  }
  return fits;
}

bool IsNumber(Json::Kind kind) {
  return kind == Json::Kind::Integer || kind == Json::Kind::Number;
}

template <class Value>
double ReadNumber(Value json) {
  if (!IsNumber(json.GetKind())) Expect(Json::Kind::Number, json.GetKind());
  return json.Number();
}

template <class Integer>
Integer CheckRange(std::int64_t number) {
  if (!std::in_range<Integer>(number)) throw JsonError("the number is out of range");
  return static_cast<Integer>(number);
}

// A number whose fraction is zero is accepted, so 3.0 reads as 3 and 3.5 throws. Json turns it
// into an integer, and an empty answer is reported as out of range.
template <class Integer, class Value>
Integer ReadInteger(Value json) {
  if (json.GetKind() == Json::Kind::Integer) return CheckRange<Integer>(json.Integer());
  const double number = ReadNumber(json);
  if (number != std::trunc(number)) throw JsonError("expected a whole number");
  const std::optional<std::int64_t> whole = Json(number).AsInteger();
  if (!whole) throw JsonError("the number is out of range");
  return CheckRange<Integer>(*whole);
}

template <class Value>
float ReadFloat(Value json) {
  const double number = ReadNumber(json);
  if (std::abs(number) > std::numeric_limits<float>::max()) throw JsonError("the number is out of range");
  return static_cast<float>(number);
}

// None when the name is unknown and may be.
std::optional<int> ReadEnumName(const EnumTable& names, std::string_view name, ReadRules rules) {
  const EnumMember* member = names.FindJsonName(name, rules.exact ? LetterCase::Exact : LetterCase::Any);
  if (member) return member->value;
  if (rules.allow_unknown_names) return std::nullopt;
  throw JsonError("unknown name '" + std::string(name) + "'");
}

// A text is looked up as a name; a number is taken without asking whether a member has it. Where
// an unknown name is allowed, the target keeps what it had.
template <class Value>
void ReadEnum(const ValueType& type, Value json, ReadRules rules, void* target) {
  const std::optional<int> value = json.GetKind() == Json::Kind::Text ? ReadEnumName(type.names(), json.Text(), rules)
                                                                      : std::optional(ReadInteger<int>(json));
  if (value) std::memcpy(target, &*value, sizeof *value);
}

// New values for a holder, to be filled in place.
class NewValues {
 public:
  // The order matters: renew replaces the storage, so held must be asked afterwards. The addresses
  // hold until the next renew of the same holder.
  NewValues(const ValueType& type, void* holder, std::size_t count) {
    type.renew(holder, count);
    values_ = type.held(holder);
  }
  void* Value(std::size_t position) const { return const_cast<void*>(values_.Value(position)); }
  void* Key(std::size_t position) const { return const_cast<void*>(values_.Key(position)); }

 private:
  HeldValues values_;
};

bool CanBeNull(const ValueType& type, ReadRules rules) {
  if (rules.never_null) return false;
  return type.kind == Kind::Optional || type.kind == Kind::Shared || type.kind == Kind::Json;
}

// ReadList needs the same answer in both its passes. Strictly read as texts, [null, 1, "a"] gives
// one place under exact names; otherwise the 1 gets a place too and fails there.
bool IsListEntry(const ValueType& type, Json::Kind kind, ReadRules rules) {
  if (kind == Json::Kind::Null) return rules.misfits || CanBeNull(type, rules);
  if (rules.exact && type.kind == Kind::Text) return kind == Json::Kind::Text;
  if (rules.exact && type.kind == Kind::Record) return kind == Json::Kind::Object;
  return true;
}

// Tries each entry in the place of the first one.
template <class Value>
void ReadFittingEntries(const ValueType& type, Value json, ReadRules rules, void* target) {
  std::vector<Value> fitting;
  std::size_t index = 0;
  json.EachEntry([&](Value entry) {
    void* const trial = NewValues(type, target, 1).Value(0);
    const auto step = [&] { return "[" + std::to_string(index) + "]"; };
    const bool has_place = entry.GetKind() != Json::Kind::Null || CanBeNull(*type.held_type, rules);
    if (has_place && ReadPart(*type.held_type, entry, rules, trial, step)) fitting.push_back(entry);
    ++index;
  });
  // What lies deeper in a fitting entry was noted in the first pass, so the notes of the second go
  // to a list that is thrown away.
  std::vector<JsonError> noted_already;
  rules.misfits = &noted_already;
  const NewValues values(type, target, fitting.size());
  for (std::size_t i = 0; i < fitting.size(); ++i) Read(*type.held_type, fitting[i], rules, values.Value(i));
}

template <class Value>
void ReadList(const ValueType& type, Value json, ReadRules rules, void* target) {
  Expect(Json::Kind::List, json.GetKind());
  if (rules.loose) return ReadFittingEntries(type, json, rules, target);
  std::size_t count = 0;
  json.EachEntry([&](Value entry) { count += IsListEntry(*type.held_type, entry.GetKind(), rules); });
  const NewValues values(type, target, count);
  // The first counts places in the target, the second entries in the source. Strictly read as
  // whole numbers, [null, 7, "x"] puts 7 at position 0 and reports the text under [2].
  std::size_t position = 0, index = 0;
  json.EachEntry([&](Value entry) {
    if (IsListEntry(*type.held_type, entry.GetKind(), rules)) {
      ReadPart(*type.held_type, entry, rules, values.Value(position++),
               [&] { return "[" + std::to_string(index) + "]"; });
    }
    ++index;
  });
}

template <class Value>
void ReadFlags(Value json, ReadRules rules, std::vector<bool>& flags) {
  Expect(Json::Kind::List, json.GetKind());
  flags.clear();
  std::size_t index = 0;
  json.EachEntry([&](Value entry) {
    // A packed flag has no address, so the entry is read into a bool first. A misfit that is only
    // noted still takes its place, as false.
    bool flag = false;
    ReadPart(value_type_of<bool>, entry, rules, &flag, [&] { return "[" + std::to_string(index) + "]"; });
    if (entry.GetKind() != Json::Kind::Null) flags.push_back(flag);
    ++index;
  });
}

// Keys in JSON are texts, so a numeric key is parsed and then read as a number, which applies the
// range check of its type.
void ReadKey(const ValueType& type, std::string_view text, ReadRules rules, void* target) {
  if (type.kind == Kind::Text) {
    static_cast<std::string*>(target)->assign(text);
    return;
  }
  Json key = text;
  if (type.kind != Kind::Enum) {
    const std::optional<std::int64_t> number = ParseNumber<std::int64_t>(text);
    if (!number) throw JsonError("expected a number as the key");
    key = *number;
  }
  Read(type, DocumentValue(key), rules, target);
}

template <class Value>
void ReadMap(const ValueType& type, Value json, ReadRules rules, void* target) {
  Expect(Json::Kind::Object, json.GetKind());
  // Runs in both passes, so an unknown enum key that is not allowed throws while counting, before
  // the target has changed. A null counts as an entry for texts, since SetToNull makes it an empty
  // one.
  const auto is_entry = [&](std::string_view key, Value value) {
    if (type.key->kind == Kind::Enum && !ReadEnumName(type.key->names(), key, rules)) return false;
    return value.GetKind() != Json::Kind::Null || CanBeNull(*type.held_type, rules) ||
           type.held_type->kind == Kind::Text;
  };
  std::size_t count = 0;
  json.EachMember([&](std::string_view key, Value value) { count += is_entry(key, value); });
  const NewValues values(type, target, count);
  std::size_t position = 0;
  json.EachMember([&](std::string_view key, Value value) {
    if (!is_entry(key, value)) return;
    ReadKey(*type.key, key, rules, values.Key(position));
    ReadPart(*type.held_type, value, rules, values.Value(position), [&] { return "." + std::string(key); });
    ++position;
  });
  // The index can be built only now that the keys are set. Different texts can give the same key,
  // such as an enum name in two letter cases.
  if (!type.index(target)) throw JsonError("a key occurs twice");
}

template <class Value>
void ReadRecord(const RecordType& record, Value json, ReadRules rules, void* target) {
  Expect(Json::Kind::Object, json.GetKind());
  // Once a record asks for exact keys, what lies inside it is read exactly as well, whatever the
  // inner records say.
  rules.exact = rules.exact || record.exact_keys;
  const RecordField* const fields = record.fields.data();
  std::size_t next = 0;  // the fields mostly come in their order
  json.EachMember([&](std::string_view key, Value value) {
    // The field after the last one found is tried before searching. With fields a, b, c and
    // members a, c, the first hits at once; c misses b, is found by Find, and next becomes 3.
    const RecordField* field = next < record.fields.size() && fields[next].key == key
                                   ? &fields[next]
                                   : record.Find(key, rules.exact ? LetterCase::Exact : LetterCase::Any);
    // Unknown keys are passed over without an error, and fields that no member names keep what the
    // target had.
    if (!field) return;
    next = static_cast<std::size_t>(field - fields) + 1;
    if (rules.exact && field->rules.skip_under_exact_keys) return;
    ReadPart(*field->type, value, RulesOf(*field, rules), field->In(target), [&] { return "." + std::string(key); });
  });
}

template <class Value>
void ReadSubtype(const RecordType& base, Value json, ReadRules rules, void* shared) {
  Expect(Json::Kind::Object, json.GetKind());
  std::optional<std::string> name;
  json.EachMember([&](std::string_view key, Value value) {
    const bool is_name = rules.exact ? key == base.subtype_key : EqualsInAnyCase(key, base.subtype_key);
    if (is_name && value.GetKind() == Json::Kind::Text) name = value.Text();
  });
  if (!name) return;
  const auto subtype = std::ranges::find(base.subtypes, *name, &RecordSubtype::name);
  if (subtype == base.subtypes.end()) {
    throw JsonError("unknown type '" + std::string(*name) + "'").Under("." + std::string(base.subtype_key));
  }
  ReadRecord(subtype->record(), json, rules, subtype->renew(shared));
}

bool IsNumberOrFlag(const ValueType& type) {
  return type.kind == Kind::Flag || type.kind == Kind::Int32 || type.kind == Kind::Int64 || type.kind == Kind::Float ||
         type.kind == Kind::Double;
}

// A text becomes empty, a Json becomes null, and a holder that can be null is emptied. Numbers,
// flags, enums, lists, maps and records keep what they had.
void SetToNull(const ValueType& type, ReadRules rules, void* target) {
  if (rules.exact && type.kind == Kind::Optional && IsNumberOrFlag(*type.held_type)) return;
  if (type.kind == Kind::Text) {
    static_cast<std::string*>(target)->clear();
  } else if (type.kind == Kind::Json) {
    *static_cast<Json*>(target) = nullptr;
  } else if (CanBeNull(type, rules)) {
    type.renew(target, 0);
  }
}

template <class Value>
void Read(const ValueType& type, Value json, ReadRules rules, void* target) {
  const Json::Kind found = json.GetKind();
  if (found == Json::Kind::Null) return SetToNull(type, rules, target);
  switch (type.kind) {
    case Kind::Flag:
      if (rules.loose && IsNumber(found)) {
        *static_cast<bool*>(target) = json.Number() != 0;
        break;
      }
      Expect(Json::Kind::Flag, found);
      *static_cast<bool*>(target) = json.Flag();
      break;
    case Kind::Int32:
      *static_cast<std::int32_t*>(target) = ReadInteger<std::int32_t>(json);
      break;
    case Kind::Int64:
      *static_cast<std::int64_t*>(target) = ReadInteger<std::int64_t>(json);
      break;
    case Kind::Float:
      *static_cast<float*>(target) = ReadFloat(json);
      break;
    case Kind::Double:
      *static_cast<double*>(target) = ReadNumber(json);
      break;
    case Kind::Text:
      if (rules.loose && IsNumber(found)) {
        *static_cast<std::string*>(target) = ToText(json.ToJson());
        break;
      }
      Expect(Json::Kind::Text, found);
      static_cast<std::string*>(target)->assign(json.Text());
      break;
    case Kind::Json:
      *static_cast<Json*>(target) = json.ToJson();
      break;
    case Kind::Enum:
      ReadEnum(type, json, rules, target);
      break;
    case Kind::TextForm:
      Expect(Json::Kind::Text, found);
      try {
        type.parse(json.Text(), target);
      } catch (const std::invalid_argument& error) {
        // ReadPart catches only JsonError, so without this change of type the error would get no
        // path and would not be noted.
        throw JsonError(error.what());
      }
      break;
    case Kind::Link:
      throw JsonError("a link has no form in JSON");
    case Kind::Record:
      ReadRecord(type.record(), json, rules, target);
      break;
    case Kind::Shared:
      // With subtypes the pointer is emptied first and filled only once the name is known, because
      // the object to make depends on it.
      if (type.held_type->kind == Kind::Record && !type.held_type->record().subtypes.empty()) {
        type.renew(target, 0);
        ReadSubtype(type.held_type->record(), json, rules, target);
        break;
      }
      [[fallthrough]];
    case Kind::Optional:
      // The value is read into a new object, so for a shared pointer the old one and its other
      // owners see nothing of the read.
      Read(*type.held_type, json, rules, NewValues(type, target, 1).Value(0));
      break;
    case Kind::List:
      ReadList(type, json, rules, target);
      break;
    case Kind::Flags:
      ReadFlags(json, rules, *static_cast<std::vector<bool>*>(target));
      break;
    case Kind::Map:
      ReadMap(type, json, rules, target);
      break;
  }
}

}  // namespace

Json Json::Parse(std::string_view text) {
  return ParsedText(text).Root().ToJson();
}

void ValueType::Read(const Json& json, void* value) const {
  Tamsic::Read(*this, DocumentValue(json), {}, value);
}

void ValueType::ReadText(std::string_view text, void* value) const {
  const ParsedText parsed(text);
  Tamsic::Read(*this, parsed.Root(), {}, value);
}

// Both rules go together, since ReadFittingEntries counts on a misfit being noted and not thrown.
void ReadLoosely(const ValueType& type, const Json& json, void* value, std::vector<JsonError>& misfits) {
  ReadPart(type, DocumentValue(json), {.misfits = &misfits, .loose = true}, value, [] { return std::string(); });
}

void RecordField::ReadWhatFits(const Json& json, void* record, std::vector<JsonError>& misfits) const {
  ReadPart(*type, DocumentValue(json), RulesOf(*this, {.misfits = &misfits}), In(record),
           [&] { return "." + std::string(key); });
}

void RecordField::SetFromText(void* record, std::string_view text) const {
  const ValueType* plain = type;
  while (plain->kind == Kind::Optional) plain = plain->held_type;
  const bool is_text = plain->kind == Kind::Text || plain->kind == Kind::Enum || plain->kind == Kind::TextForm;
  // A text field given 12 must get the text and not a number, so these kinds skip the JSON parser.
  // Elsewhere a text that does not parse stays a text, so abc for a number fails in Read and gets
  // the field's path.
  const Json json = is_text ? Json(text) : TryFromJsonText<Json>(text).value_or(text);
  ReadPart(*type, DocumentValue(json), RulesOf(*this, {}), In(record), [&] { return "." + std::string(key); });
}

}  // namespace OrvikGames::Tamsic
