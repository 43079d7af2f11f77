#pragma once

#include <string>
#include <string_view>
#include <vector>

#include <pugixml.hpp>

#include "engine/content/asset.h"
#include "engine/text/format.h"

namespace OrvikGames::Tamsic {

class SceneObject;
class Theme;

// An XML file of the content while it is read. Its mistakes are collected, so that one try tells all of them.
class AuthoredFile {
 public:
  // Throws ContentError if it is not XML.
  explicit AuthoredFile(const AssetFile& file);

  pugi::xml_node Root() const { return document_.document_element(); }
  Assets& GetAssets() const { return file_.assets; }
  const Shared<const std::string>& Name() const { return name_; }

  // A text as it is meant: "$gold" stands for that value of the theme, and "$$" for a dollar sign. Throws
  // std::invalid_argument.
  std::string_view Meaning(const char* text) { return *text == '$' ? LookUp(text + 1) : text; }

  // `place` is the name of the element or attribute that is at fault, as the parser gave it.
  void AddMistake(const char* place, std::string_view mistake);
  void Warn(const char* place, std::string_view warning) const;
  // What the step throws is a mistake at that place. Returns whether it went well.
  template <class Step>
  bool Try(const char* place, Step step) {
    try {
      step();
      return true;
    } catch (const std::exception& error) {
      AddMistake(place, error.what());
      return false;
    }
  }
  // The same for a step that reads the value of an attribute or an element. Its name comes first in the mistake.
  template <class Step>
  void TryValue(const char* name, Step step) {
    try {
      step();
    } catch (const std::exception& error) {
      AddMistake(name, Format("{0}: {1}", name, error.what()));
    }
  }
  void ThrowMistakes() const;

  // SceneObject::Find() for a path that stands at that place. Where another object of the name lies as near, it warns.
  SceneObject* FindObject(const char* place, const SceneObject& top, std::string_view path) const;

 private:
  std::string_view LookUp(std::string_view name);
  std::string Locate(const char* place, std::string_view message) const;

  const AssetFile file_;
  const Shared<const std::string> name_;
  std::string text_;  // the parser works within it
  pugi::xml_document document_;
  Shared<const Theme> theme_;
  std::string mistakes_;
  int mistake_count_ = 0;
};

}  // namespace OrvikGames::Tamsic
