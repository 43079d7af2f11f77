#pragma once

#include <string_view>

#include <pugixml.hpp>

#include "engine/scene/links.h"

#include "authored_file.h"

namespace OrvikGames::Tamsic {

// "true" or "false"; throws std::invalid_argument.
bool ParseFlag(std::string_view text);

// Sets fields from XML. An attribute holds one value, or a list with commas between its entries. An element named like
// the field holds a record, or one entry of a list or a map: entries are repeated, and those of a map have a `key`.
// Where such an entry is no record, it is the element's `value` or its text.
class FieldReader {
 public:
  // References are looked for from `object`; without one, there can be none.
  explicit FieldReader(AuthoredFile& file, SceneObject* object = nullptr) : file_(file), object_(object) {}

  // Whether a field can only be read when all objects of the file are there.
  static bool MayNeedObjects(const ValueType& type);
  // Points a reference at an object, or at its component. Returns false if it has none that fits.
  static bool Point(const LinkType& link, void* field, SceneObject& target, std::string_view component_name = {});
  // The same, but adds the component if its class comes with the references to it.
  static bool PointOrAdd(const LinkType& link, void* field, SceneObject& target, std::string_view component_name = {});

  // These add what is wrong to the file's mistakes.
  const RecordField* FindField(const RecordType& type, const char* key);
  void ReadAttribute(const RecordField& field, void* record, pugi::xml_attribute attribute);
  void ReadElements(const RecordType& type, void* record, pugi::xml_node parent);
  void ReadRecord(const RecordType& type, void* record, pugi::xml_node element, bool has_key = false);

 private:
  template <class Step>
  void TryValue(const char* name, Step step);
  // These throw it.
  void ReadText(const ValueType& type, void* value, std::string_view text);
  void ReadElement(const ValueType& type, void* value, pugi::xml_node element, bool has_key);
  void ReadEntries(const ValueType& type, void* holder, pugi::xml_node first);
  void ReadLink(const LinkType& link, void* field, std::string_view text);
  WiredCall ReadCall(std::string_view text);
  SceneObject& FindObject(std::string_view path) const;

  AuthoredFile& file_;
  SceneObject* const object_;
  // Of the value that is being read.
  const char* place_ = nullptr;
};

}  // namespace OrvikGames::Tamsic
