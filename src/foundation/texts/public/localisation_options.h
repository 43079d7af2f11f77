#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/data_asset.h"

namespace OrvikGames::Tamsic {

struct LanguageDefinition {
  // Stands for whatever language the device has.
  static constexpr char system[] = "System";

  std::string language_key;         // its English name, as ILocalisationHelper takes it
  std::string display_value;        // as its speakers write it, for lists to choose from
  std::string localisation_string;  // the key of its name in the current language
  bool hidden = false;

  static void Describe(Fields<LanguageDefinition>& fields);
};

// The languages to choose from. Most screens leave the hidden ones out, which come last.
struct LocalisationOptions final : DataAsset<LocalisationOptions> {
  std::vector<LanguageDefinition> language_definitions;

  static void Describe(Fields<LocalisationOptions>& fields);

  // -1 if there is none.
  int GetLanguageIndex(std::string_view language_key) const;
  // These are empty if there is none.
  std::string GetLanguageKey(int language_index) const;
  std::string GetDisplayValue(std::string_view language_key) const;
  std::string GetLocalisationString(std::string_view language_key) const;

 private:
  const LanguageDefinition& At(int language_index) const;
};

}  // namespace OrvikGames::Tamsic
