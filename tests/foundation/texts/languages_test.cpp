/*
 * Checks the packaged language files against each other and against the table of languages that
 * can be chosen. The first test takes English as the measure and compares keys, empty texts,
 * placeholders and markup of each listed language with it. The second looks up the same list in
 * the options, and then tries keys and indices that do not exist.
 */
#include <map>
#include <set>

#include "engine/content/assets.h"
#include "engine/localisation/text_tables.h"
#include "engine/records/record.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "foundation/texts/localisation_options.h"

namespace OrvikGames::Tamsic {
namespace {

using Texts = OrderedMap<std::string, std::string>;

template <class Record = Texts>
Record Read(std::string_view file) {
  return FromJsonText<Record>(ReadFile(Folders::Find().packaged / "texts" / file).value());
}

std::vector<std::string> KeysOf(const Texts& texts) {
  std::vector<std::string> keys;
  for (const auto& [key, text] : texts) keys.push_back(key);
  return keys;
}

// All that stands between these two, such as "{Name}" or "<b>", in any order.
std::multiset<std::string> Marks(std::string_view text, char open, char close) {
  // A multiset because translations may reorder their marks but not drop or repeat them: a text
  // with "{Name}" twice does not equal one that has it once.
  std::multiset<std::string> marks;
  for (std::size_t from = text.find(open); from != text.npos; from = text.find(open, from + 1)) {
    // The closing mark is included, hence the + 1: in "{Name} is {Role}" the first opens at 0 and
    // closes at 5, which gives the six characters "{Name}".
    marks.emplace(text.substr(from, text.find(close, from) - from + 1));
  }
  return marks;
}

TEST(Languages, EachHasEveryTextWithTheSameValuesAndMarkup) {
  const Texts languages = Read("languages.json"), english = Read("English.json");
  for (const auto& [language, code] : languages) {
    const Texts texts = Read(language + ".json");
    // Compares lists, so the keys must also come in the same order as in English.
    EXPECT_EQ(KeysOf(texts), KeysOf(english)) << language;
    for (const auto& [key, text] : texts) {
      const std::string original = english.ValueOr(key, "");
      EXPECT_EQ(text.empty(), original.empty()) << language << ": " << key;
      EXPECT_EQ(Marks(text, '{', '}'), Marks(original, '{', '}')) << language << ": " << key;
      EXPECT_EQ(Marks(text, '<', '>'), Marks(original, '<', '>')) << language << ": " << key;
    }
  }
}

TEST(Languages, EachCanBeChosenAndHasAName) {
  Assets assets(Folders::Find().packaged);
  const TextTables texts(assets);
  const auto options = assets.Get<LocalisationOptions>("tables/languages");
  for (const auto& [language, code] : Read("languages.json")) EXPECT_GE(options->GetLanguageIndex(language), 0);
  for (const LanguageDefinition& language : options->language_definitions) {
    EXPECT_TRUE(texts.IsKnown(language.localisation_string)) << language.language_key;
    // The entry for the system's language is the one that must have no code; a code missing
    // elsewhere fails here too.
    EXPECT_EQ(texts.CodeOf(language.language_key).empty(), language.language_key == LanguageDefinition::system);
  }
  EXPECT_EQ(options->GetLanguageKey(1), "German");
  EXPECT_EQ(options->GetDisplayValue("German"), "Deutsch");
  // Keys are matched with their case. An unknown key gives the index -1, while an index out of
  // range gives an empty key.
  EXPECT_EQ(options->GetLanguageIndex("german"), -1);
  for (const int beyond : {-1, 99}) EXPECT_EQ(options->GetLanguageKey(beyond), "");
  EXPECT_EQ(options->GetLocalisationString("Elvish"), "");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
