/*
 * Finds interface texts by key in the current language, falls back to the first one listed, and
 * puts that language's separators into numbers. The constructor reads the list of languages, then
 * loads the first, which stays as the fallback. SetLanguage() turns a name into a code and back
 * into a listed name, loads that table and then tells the listeners.
 */
#include "engine/localisation/text_tables.h"

#include <algorithm>
#include <stdexcept>

#include "engine/content/assets.h"
#include "engine/log/log.h"
#include "engine/records/record.h"
#include "engine/text/format.h"
#include "engine/text/letter_case.h"
#include "engine/text/split.h"

namespace OrvikGames::Tamsic {
namespace {

// An asset that is one JSON object of texts.
template <class T>
struct JsonTexts : Asset {
  static constexpr std::string_view endings[] = {".json"};
  static Shared<T> Load(const AssetFile& file) {
    const auto table = std::make_shared<T>();
    table->entries = FromJsonText<decltype(entries)>(file.Read());
    return table;
  }

  OrderedMap<std::string, std::string> entries;
};

std::string_view WithoutRegion(std::string_view name) {
  return Trim(name.substr(0, name.find('(')));
}

}  // namespace

struct LanguageList final : JsonTexts<LanguageList> {};  // from name to code
struct TextTable final : JsonTexts<TextTable> {};

std::string FillParameters(std::string_view text, const ParameterSource& parameters) {
  std::string filled;
  for (std::size_t close = text.find('}'); close != text.npos; close = text.find('}')) {
    // The nearest brace before the closing one counts: "{{name}" keeps its first brace. With "Hi
    // {name}!", open is 3 and close is 8, so "Hi " and the value are appended and "!" is left to
    // search.
    const std::size_t open = text.rfind('{', close);
    const auto value = open == text.npos ? std::nullopt : parameters(text.substr(open + 1, close - open - 1));
    filled.append(text.substr(0, value ? open : close + 1)).append(value.value_or(""));
    text.remove_prefix(close + 1);
  }
  return filled.append(text);
}

TextTables::TextTables(Assets& assets) : assets_(assets), languages_(assets.Get<LanguageList>("texts/languages")) {
  if (languages_->entries.begin() == languages_->entries.end()) {
    throw ContentError("texts/languages.json: There is no language.");
  }
  const auto& [first, code] = *languages_->entries.begin();
  SetLanguage(first);
  base_ = current_;
}

const std::string* TextTables::Find(std::string_view key) const {
  const std::string* const text = current_->entries.Find(key);
  return text ? text : base_->entries.Find(key);
}

// Views into the fallback table, which stays loaded, so they outlast a change of language. Keys
// that only the current language has are missing.
std::vector<std::string_view> TextTables::Keys() const {
  std::vector<std::string_view> keys;
  for (const auto& [key, text] : base_->entries) keys.push_back(key);
  return keys;
}

std::string TextTables::Amount(long long number) const {
  std::string digits = ToText(number);
  const std::string* const separator = Find("DIGIT_SEPARATOR");
  const std::ptrdiff_t first = number < 0 ? 1 : 0;
  // Goes from right to left, so an insertion does not shift the places still to come: "1234567"
  // gets separators at 4 and 1. Starting after the sign keeps "-123" from becoming "-,123".
  for (std::ptrdiff_t place = std::ssize(digits) - 3; separator && place > first; place -= 3) {
    digits.insert(static_cast<std::size_t>(place), *separator);
  }
  return digits;
}

std::string TextTables::Fraction(float number) const {
  std::string digits = ToText(number);
  const std::string* const separator = Find("DECIMAL_SEPARATOR");
  const std::size_t point = digits.find('.');
  return separator && point != digits.npos ? digits.replace(point, 1, *separator) : digits;
}

void TextTables::SetLanguage(std::string_view name) {
  const std::string match = LanguageOf(CodeOf(name));
  const std::string& language = match.empty() ? languages_->entries.begin()->GetKey() : match;
  if (language == language_) return;
  // Loaded before the name and code change, so if this throws, the old language stays in full.
  current_ = assets_.Get<TextTable>("texts/" + language);
  language_ = language;
  code_ = CodeOf(language);
  listeners_.Each([](const auto& listener) { Log::Guard(listener); });
}

std::string TextTables::CodeOf(std::string_view name) const {
  std::string nearest;
  for (const auto& [language, code] : languages_->entries) {
    if (EqualsInAnyCase(language, name)) return code;
    // Only the first such match is kept, and the search goes on, since an exact name further down
    // still wins.
    if (nearest.empty() && EqualsInAnyCase(WithoutRegion(language), WithoutRegion(name))) nearest = code;
  }
  return nearest;
}

std::string TextTables::LanguageOf(std::string_view code) const {
  for (const auto& [language, its_code] : languages_->entries) {
    if (its_code == code) return language;
  }
  return {};
}

}  // namespace OrvikGames::Tamsic
