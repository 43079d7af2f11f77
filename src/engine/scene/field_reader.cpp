/*
 * Turns the attributes and elements of an XML file into typed fields. ReadRecord() matches names
 * to fields and hands each value down to ReadText(), by way of ReadElement() and ReadEntries()
 * where it stands as an element. The readers below throw, and TryValue() turns that into a mistake
 * of the file, so that reading goes on with the next value. A record may thus be partly filled
 * when mistakes are found. References are looked for from the object that the reader was given, so
 * the objects they name have to exist by then.
 */
#include "field_reader.h"

#include <cstring>
#include <stdexcept>

#include "engine/content/assets.h"
#include "engine/records/name_matching.h"
#include "engine/scene/data_asset.h"
#include "engine/scene/scene_object.h"
#include "engine/text/parse_number.h"
#include "engine/text/split.h"

namespace OrvikGames::Tamsic {
namespace {

using Kind = ValueType::Kind;

// Fills a holder with new values, and gives them for writing.
class NewValues {
 public:
  // The count shows whether renew() could do as asked. A kind that cannot is refused here, before
  // Value() or Key() gives out a place to write to.
  NewValues(const ValueType& type, void* holder, std::size_t count) {
    type.renew(holder, count);
    held_ = type.held(holder);
    if (held_.count != count) throw std::invalid_argument("A file cannot make a value of this kind.");
  }
  void* Value(std::size_t position) const { return const_cast<void*>(held_.Value(position)); }
  void* Key(std::size_t position) const { return const_cast<void*>(held_.Key(position)); }

 private:
  HeldValues held_;
};

void ReadEnum(const EnumTable& names, void* value, std::string_view text) {
  if (const EnumMember* const member = names.FindName(text, LetterCase::Exact)) {
    // The type of the enum is not known here, so the bytes are copied. The enum behind `value` has
    // to be as wide as the table's number.
    std::memcpy(value, &member->value, sizeof member->value);
    return;
  }
  std::vector<std::string_view> known;
  for (const EnumMember& member : names.members) known.push_back(member.name);
  throw std::invalid_argument(UnknownName("value", text, known));
}

template <class Number>
Number ReadWholeNumber(std::string_view text) {
  const std::optional<Number> number = ParseNumber<Number>(text);
  if (!number) throw std::invalid_argument(Format("Expected a whole number, not '{0}'.", text));
  return *number;
}

}  // namespace

bool ParseFlag(std::string_view text) {
  // Only these exact spellings pass: "True" and "1" are mistakes.
  if (text != "true" && text != "false")
    throw std::invalid_argument(Format("Expected true or false, not '{0}'.", text));
  return text == "true";
}

void ReadDataFile(const AssetFile& asset, const std::type_info& type, const RecordType& fields, void* record) {
  AuthoredFile file(asset);
  const pugi::xml_node root = file.Root();
  // With the wrong root nothing is read, as each of its fields would only add a mistake of its
  // own.
  if (const std::string expected = TypeName(type); expected != root.name()) {
    file.AddMistake(root.name(), Format("Expected <{0}>, not <{1}>.", expected, root.name()));
  } else {
    FieldReader(file).ReadRecord(fields, record, root);
  }
  file.ThrowMistakes();
}

bool FieldReader::MayNeedObjects(const ValueType& type) {
  // A list of references is judged by what it holds. Asset links need no objects, but calls do,
  // since they are looked up on components.
  if (type.held_type) return MayNeedObjects(*type.held_type);
  return type.kind == Kind::Link && type.link->to != LinkType::To::Asset;
}

const RecordField* FieldReader::FindField(const RecordType& type, const char* key) {
  const RecordField* const field = type.Find(key, LetterCase::Exact);
  if (!field) file_.AddMistake(key, UnknownName("field", key, type.Keys()));
  return field;
}

void FieldReader::ReadRecord(const RecordType& type, void* record, pugi::xml_node element, bool has_key) {
  for (const pugi::xml_attribute attribute : element.attributes()) {
    // The key of a map entry belongs to the map, which has read it already; as a field it would be
    // unknown. Attributes come before elements, so an element has the last word on a field that
    // both set.
    if (has_key && attribute.name() == std::string_view("key")) continue;
    if (const RecordField* const field = FindField(type, attribute.name())) ReadAttribute(*field, record, attribute);
  }
  ReadElements(type, record, element);
}

template <class Step>
void FieldReader::TryValue(const char* name, Step step) {
  // FindObject() is not told which value it works for, so the name is kept for the warnings that
  // it may cause.
  place_ = name;
  file_.TryValue(name, step);
}

void FieldReader::ReadAttribute(const RecordField& field, void* record, pugi::xml_attribute attribute) {
  // Meaning() is called within the step because it can throw as well.
  TryValue(attribute.name(), [&] { ReadText(*field.type, field.In(record), file_.Meaning(attribute.value())); });
}

void FieldReader::ReadElements(const RecordType& type, void* record, pugi::xml_node parent) {
  for (const pugi::xml_node element : parent.children()) {
    if (element.type() != pugi::node_element) {
      // A text node has no name, so its own text marks the place.
      file_.AddMistake(element.value(), "Text cannot stand here.");
      continue;
    }
    const RecordField* const field = FindField(type, element.name());
    if (!field) continue;
    const bool has_entries = field->type->kind == Kind::List || field->type->kind == Kind::Map;
    // Entries need not stand together: of <a/><b/><a/>, the first <a> reads both, and the last one
    // is skipped here.
    if (has_entries && element.previous_sibling(element.name())) continue;  // it was read with the first one
    TryValue(element.name(), [&] {
      has_entries ? ReadEntries(*field->type, field->In(record), element)
                  : ReadElement(*field->type, field->In(record), element, false);
    });
  }
}

void FieldReader::ReadEntries(const ValueType& type, void* holder, pugi::xml_node first) {
  std::vector<pugi::xml_node> entries;
  // The entries are gathered first because the holder is renewed once, for their full number. What
  // it held before is replaced, not added to.
  for (pugi::xml_node entry = first; entry; entry = entry.next_sibling(first.name())) entries.push_back(entry);
  const NewValues values(type, holder, entries.size());
  for (std::size_t i = 0; i < entries.size(); ++i) {
    // Each entry has its own try, so a bad one does not keep the others from being read.
    TryValue(entries[i].name(), [&] {
      if (type.key) ReadText(*type.key, values.Key(i), entries[i].attribute("key").value());
      ReadElement(*type.held_type, values.Value(i), entries[i], type.key != nullptr);
    });
  }
  // The index can only be built once the keys are written.
  if (type.index && !type.index(holder)) throw std::invalid_argument("Two entries have the same key.");
}

void FieldReader::ReadElement(const ValueType& type, void* value, pugi::xml_node element, bool has_key) {
  if (type.kind == Kind::Record) {
    ReadRecord(type.record(), value, element, has_key);
  } else if (type.kind == Kind::Optional || type.kind == Kind::Shared) {
    // The value inside is made anew, so nothing of an earlier one shows through where the element
    // leaves a field out.
    ReadElement(*type.held_type, NewValues(type, value, 1).Value(0), element, has_key);
  } else {
    const pugi::xml_attribute attribute = element.attribute("value");
    // The attribute goes before the text. An element with neither is read as empty text.
    ReadText(type, value, file_.Meaning(attribute ? attribute.value() : element.child_value()));
  }
}

void FieldReader::ReadText(const ValueType& type, void* value, std::string_view text) {
  switch (type.kind) {
    case Kind::Flag:
      *static_cast<bool*>(value) = ParseFlag(text);
      break;
    case Kind::Int32:
      *static_cast<std::int32_t*>(value) = ReadWholeNumber<std::int32_t>(text);
      break;
    case Kind::Int64:
      *static_cast<std::int64_t*>(value) = ReadWholeNumber<std::int64_t>(text);
      break;
    case Kind::Float:
      *static_cast<float*>(value) = Numbers::Parse(text).As<float>();
      break;
    case Kind::Text:
      *static_cast<std::string*>(value) = text;
      break;
    case Kind::Enum:
      ReadEnum(type.names(), value, text);
      break;
    case Kind::TextForm:
      type.parse(text, value);
      break;
    case Kind::Link:
      ReadLink(*type.link, value, text);
      break;
    case Kind::Optional:
      ReadText(*type.held_type, NewValues(type, value, 1).Value(0), text);
      break;
    case Kind::List: {
      const auto entries = Split(text, ',');
      // "3,5" makes two new entries. Unlike in ReadEntries(), the first bad entry ends the whole
      // list.
      const NewValues values(type, value, entries.size());
      for (std::size_t i = 0; i < entries.size(); ++i) ReadText(*type.held_type, values.Value(i), entries[i]);
      break;
    }
    default:
      // Text that is JSON is read as such, so "[1,2]" arrives as an array; other text arrives as a
      // plain string.
      type.Read(TryFromJsonText<Json>(text).value_or(text), value);
  }
}

void FieldReader::ReadLink(const LinkType& link, void* field, std::string_view text) {
  if (link.to == LinkType::To::Asset) {
    // Empty text clears the link instead of asking for an asset without a name.
    link.set_asset(field, text.empty() ? nullptr : file_.GetAssets().Get(*link.asset, text));
  } else if (link.to == LinkType::To::Calls) {
    auto& calls = static_cast<WiredCalls*>(field)->calls;
    // The calls replace those that were there. If one cannot be read, those before it stay.
    calls.clear();
    for (const std::string_view call : Split(text, ';')) calls.push_back(ReadCall(call));
  } else if (text.empty()) {
    *static_cast<AnyRef*>(field) = {};
  } else {
    const std::size_t colon = text.find(':');
    // "title:Label" asks for the component Label of the object "title"; "title" alone takes the
    // first component that fits.
    const std::string_view path = text.substr(0, colon), type = colon == text.npos ? "" : text.substr(colon + 1);
    if (PointOrAdd(link, field, FindObject(path), type)) return;
    throw std::invalid_argument(
        Format("'{0}' has no {1}.", path, type.empty() ? TypeName(*link.component) : std::string(type)));
  }
}

bool FieldReader::PointOrAdd(const LinkType& link, void* field, SceneObject& target, std::string_view component_name) {
  if (Point(link, field, target, component_name)) return true;
  // A component is added only where none was asked for by name. The second Point() then finds the
  // new one.
  if (!link.added || !component_name.empty()) return false;
  target.Attach(link.added());
  return Point(link, field, target);
}

bool FieldReader::Point(const LinkType& link, void* field, SceneObject& target, std::string_view component_name) {
  AnyRef& reference = *static_cast<AnyRef*>(field);
  if (link.to == LinkType::To::Object) {
    reference = AnyRef(&target, &target);
    return true;
  }
  for (const auto& component : target.Components()) {
    // The cast gives null for a component that is not of the link's class. The first that fits
    // wins, in the order of the object's components.
    void* const fitting = link.cast(*component);
    if (!fitting || (!component_name.empty() && component->Type().Name() != component_name)) continue;
    reference = AnyRef(component.get(), fitting);
    return true;
  }
  return false;
}

WiredCall FieldReader::ReadCall(std::string_view text) {
  std::string_view argument;
  // The argument is cut off before the dot is looked for, so that a dot within it, as in
  // "Scale(0.5)", does not split the path. For "menu.Open(3)" it is "3", and "menu.Open" remains.
  if (const std::size_t bracket = text.find('('); bracket != text.npos && text.ends_with(')')) {
    argument = text.substr(bracket + 1, text.size() - bracket - 2);
    text = text.substr(0, bracket);
  }
  const std::size_t dot = text.rfind('.');
  // Without a path, the search starts at the reader's own object.
  if (dot == text.npos) return WiredCall::Find(FindObject("."), text, argument);
  return WiredCall::Find(FindObject(text.substr(0, dot)), text.substr(dot + 1), argument);
}

// The nearest one of that name: below the object, else below its parent, and so on.
SceneObject& FieldReader::FindObject(std::string_view path) const {
  if (!object_) throw std::invalid_argument("Only components can refer to objects.");
  if (path == ".") return *object_;
  SceneObject* top = object_;
  for (SceneObject* place = object_; place; place = place->Parent()) {
    // What lies below `place` is tried before its own name, and then the search climbs one parent.
    if (SceneObject* const found = file_.FindObject(place_, *place, path)) return *found;
    if (place->Name() == path) return *place;
    top = place;
  }
  // By now `top` is the highest ancestor, so the names to suggest come from the whole tree below
  // it.
  throw std::invalid_argument(UnknownName("object", path, top->NamesBelow()));
}

}  // namespace OrvikGames::Tamsic
