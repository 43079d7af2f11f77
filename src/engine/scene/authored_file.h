#pragma once

#include <string>
#include <string_view>
#include <vector>

#include <pugixml.hpp>

#include "engine/content/asset.h"

namespace OrvikGames::Tamsic {

class Theme;

// An XML file of the content while it is read. Its mistakes are collected, so that one try tells all of them.
class AuthoredFile {
 public:
  // Throws ContentError if it is not XML.
  explicit AuthoredFile(const AssetFile& file);

  pugi::xml_node Root() const { return document_.document_element(); }
  Assets& GetAssets() const { return file_.assets; }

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
  void ThrowMistakes() const;

 private:
  std::string_view LookUp(std::string_view name);
  std::string Locate(const char* place, std::string_view message) const;

  const AssetFile file_;
  std::string text_;  // the parser works within it
  pugi::xml_document document_;
  Shared<const Theme> theme_;
  std::string mistakes_;
  int mistake_count_ = 0;
};

}  // namespace OrvikGames::Tamsic
