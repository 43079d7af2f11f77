/*
 * Writes small language files into a temporary folder, loads them through Assets and checks what
 * TextTables makes of them: lookups, the change of language, and numbers in the language's own
 * notation. FillParameters is tested by itself, with a function that supplies the values.
 */
#include "engine/localisation/text_tables.h"

#include <gtest/gtest.h>

#include "engine/content/assets.h"
#include "engine/storage/files.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {
namespace {

TEST(TextTables, ChangeLanguageAndFallBackOnTheFirst) {
  const TemporaryFolder folder;
  // English comes first in the list, which makes it the language to fall back on, both for missing
  // texts and for unknown languages.
  WriteFile(folder.Path() / "texts/languages.json", R"json({"English": "en", "French (Canada)": "fr-CA"})json");
  WriteFile(folder.Path() / "texts/English.json", R"({"YES": "Yes", "NO": "No"})");
  WriteFile(folder.Path() / "texts/French (Canada).json", R"({"YES": "Oui"})");
  Assets assets(folder.Path());
  TextTables texts(assets);
  int changes = 0;
  const Subscription listening = texts.OnLanguageChanged([&] { ++changes; });

  for (const char* name : {"french", "French (Canada)"}) texts.SetLanguage(name);
  // Two requests that end at the same language may announce only one change.
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(texts.CurrentLanguage(), "French (Canada)");
  EXPECT_EQ(*texts.Find("YES"), "Oui");
  // The French table has no "NO", so the text comes from the English one.
  EXPECT_EQ(*texts.Find("NO"), "No");
  EXPECT_FALSE(texts.IsKnown("yes"));
  EXPECT_EQ(texts.CodeOf("French"), "fr-CA");
  EXPECT_EQ(texts.LanguageOf("en"), "English");
  // A code must match as a whole: "fr" is not "fr-CA", and the answer is empty rather than a near
  // match.
  EXPECT_EQ(texts.LanguageOf("fr"), "");
  // An unknown name leads back to the first language. It does not leave the French one in place.
  texts.SetLanguage("Elvish");
  EXPECT_EQ(texts.CurrentLanguage(), "English");
}

TEST(TextTables, WriteNumbersAsTheLanguageDoes) {
  const TemporaryFolder folder;
  WriteFile(folder.Path() / "texts/languages.json", R"({"German": "de"})");
  WriteFile(folder.Path() / "texts/German.json", R"({"DIGIT_SEPARATOR": ".", "DECIMAL_SEPARATOR": ","})");
  Assets assets(folder.Path());
  const TextTables texts(assets);
  // The cases lie around the groups of three digits. The minus sign must not count as a digit, or
  // -123456 would become "-.123.456".
  const std::pair<long long, const char*> cases[] = {{0, "0"},
                                                     {999, "999"},
                                                     {1000, "1.000"},
                                                     {-999, "-999"},
                                                     {-12450, "-12.450"},
                                                     {1234567, "1.234.567"},
                                                     {-123456, "-123.456"}};
  for (const auto& [number, text] : cases) EXPECT_EQ(texts.Amount(number), text);
  // A fraction takes its decimal sign from the table too, and a whole number goes without one.
  EXPECT_EQ(texts.Fraction(0.5f), "0,5");
  EXPECT_EQ(texts.Fraction(76), "76");
}

TEST(TextTables, FillNamedParametersOnce) {
  // The value for "player" looks like a parameter itself. It must come out as "{count}" and not as
  // "3", since inserted text is not searched again.
  const ParameterSource values = [](std::string_view name) -> std::optional<std::string> {
    if (name == "player") return "{count}";
    return name == "count" ? std::optional("3") : std::nullopt;
  };
  // A name without a value stays as it was written, braces included, and so do stray braces. In
  // "{{count}}" only the inner pair is replaced.
  const std::pair<const char*, const char*> cases[] = {{"{count} of {count}!", "3 of 3!"},
                                                       {"Hello {player}", "Hello {count}"},
                                                       {"{unknown} {} } {", "{unknown} {} } {"},
                                                       {"{{count}}", "{3}"}};
  for (const auto& [text, filled] : cases) EXPECT_EQ(FillParameters(text, values), filled);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
