#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/lifetime/listeners.h"

namespace OrvikGames::Tamsic {

class Assets;
struct LanguageList;
struct TextTable;

// The value of a named parameter, if there is one.
using ParameterSource = std::function<std::optional<std::string>(std::string_view name)>;

// Fills "{name}" in a text. What has no value stays as it is, and values are not looked into, since players write some.
std::string FillParameters(std::string_view text, const ParameterSource& parameters);

// The texts of the interface by their keys, from content/texts/: languages.json lists the languages by name and code,
// and each has a file of its name. What a language lacks comes from the first one.
class TextTables final {
 public:
  // Throws ContentError.
  explicit TextTables(Assets& assets);

  bool IsKnown(std::string_view key) const { return Find(key) != nullptr; }
  // Null for an unknown key. Valid until the language changes.
  const std::string* Find(std::string_view key) const;
  std::vector<std::string_view> Keys() const;
  // An amount as the language writes it, such as "12,450". The text "DIGIT_SEPARATOR" says what stands between groups.
  std::string Amount(long long number) const;
  // Such as "0.5". The text "DECIMAL_SEPARATOR" says what stands in place of the point.
  std::string Fraction(float number) const;

  // By its English name.
  const std::string& CurrentLanguage() const { return language_; }
  // Such as "en": for servers, and for the texts that they send in several languages.
  const std::string& CurrentLanguageCode() const { return code_; }
  // Takes the best match, or the first language if there is none.
  void SetLanguage(std::string_view name);
  Subscription OnLanguageChanged(std::function<void()> listener) { return listeners_.Add(std::move(listener)); }

  // Of the language that matches the name best: in any letter case, and "French" for "French (Canada)". Empty if none.
  std::string CodeOf(std::string_view name) const;
  // Only the exact code counts. Empty if none.
  std::string LanguageOf(std::string_view code) const;

 private:
  Assets& assets_;
  Shared<const LanguageList> languages_;
  Shared<const TextTable> base_, current_;
  std::string language_, code_;
  Listeners<> listeners_;
};

}  // namespace OrvikGames::Tamsic
