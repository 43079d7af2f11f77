/*
 * Describes the fields of the language list and looks up its entries by key or by index. Each
 * lookup ends in At, which answers a missing entry with a blank definition, so callers get empty
 * strings and need no check of their own.
 */
#include "foundation/texts/localisation_options.h"

#include <algorithm>

namespace OrvikGames::Tamsic {

void LanguageDefinition::Describe(Fields<LanguageDefinition>& fields) {
  using Self = LanguageDefinition;
  fields("languageKey", &Self::language_key)("displayValue", &Self::display_value);
  fields("localisationString", &Self::localisation_string)("hidden", &Self::hidden);
}

void LocalisationOptions::Describe(Fields<LocalisationOptions>& fields) {
  fields("languageDefinitions", &LocalisationOptions::language_definitions);
}

int LocalisationOptions::GetLanguageIndex(std::string_view language_key) const {
  // The match is exact, case included, and the first of several equal keys wins.
  const auto found = std::ranges::find(language_definitions, language_key, &LanguageDefinition::language_key);
  return found == language_definitions.end() ? -1 : static_cast<int>(found - language_definitions.begin());
}

std::string LocalisationOptions::GetLanguageKey(int language_index) const {
  return At(language_index).language_key;
}

std::string LocalisationOptions::GetDisplayValue(std::string_view language_key) const {
  return At(GetLanguageIndex(language_key)).display_value;
}

std::string LocalisationOptions::GetLocalisationString(std::string_view language_key) const {
  return At(GetLanguageIndex(language_key)).localisation_string;
}

const LanguageDefinition& LocalisationOptions::At(int language_index) const {
  // Static, because At returns a reference that must outlive the call.
  static const LanguageDefinition none;
  // With three definitions, 0 to 2 exist, while 3 and the -1 of a failed GetLanguageIndex both
  // give the blank one.
  const bool exists = language_index >= 0 && language_index < std::ssize(language_definitions);
  return exists ? language_definitions[static_cast<std::size_t>(language_index)] : none;
}

}  // namespace OrvikGames::Tamsic
