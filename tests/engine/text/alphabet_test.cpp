/*
 * Checks lower case, sort keys and UTF-8 decoding for several languages. Lower case and order
 * depend on a language code, since the same letters follow different rules: Turkish has two kinds
 * of i, and ñ has a place of its own in Spanish but not in English. Bytes that form no letter
 * become the replacement character and do not stop the work.
 */
#include "engine/text/alphabet.h"

#include <algorithm>
#include <vector>

#include <gtest/gtest.h>

#include "engine/text/utf8.h"

namespace OrvikGames::Tamsic {
namespace {

TEST(Alphabet, HasSmallLettersForEachLanguage) {
  struct Case {
    std::string language, text, lower;
  };
  const Case cases[] = {{"en", "IRON Ñandú 7!", "iron ñandú 7!"},
                        {"de", "ÄÖÜẞ ß ÿŸ", "äöüß ß ÿÿ"},
                        {"pl", "ŁÓDŹ Żółw", "łódź żółw"},
                        {"tr", "IĞDIR İZMİR", "ığdır izmir"},
                        {"TR-tr", "I", "ı"},
                        {"ru", "ЁЛКА Жук", "ёлка жук"},
                        {"el", "ΆΛΦΑ Ώρα", "άλφα ώρα"},
                        {"ja", "戦士 サクラ ABC", "戦士 サクラ abc"},
                        {"en", "broken \xC3", "broken \uFFFD"}};
  for (const auto& [language, text, lower] : cases) EXPECT_EQ(LowerCased(text, language), lower);
}

TEST(Alphabet, OrdersWordsAsDictionariesDo) {
  struct Case {
    std::string language;
    std::vector<std::string> words;
  };
  // Each list is already in the expected order. Spanish puts nz before ñandú, as ñ follows all of
  // n, while English sorts ñ as a kind of n. In French the accents decide only between words whose
  // letters are the same.
  const std::vector<Case> cases = {
      {"en", {"", "2 Arcs", "arc", "Arc", "Arc 2", "Arc-en-ciel", "arcade", "L’air", "lab"}},
      {"de", {"Apfel", "Äpfel", "Apfelbaum", "Öl", "Olive", "Strasse", "Straßen", "Über", "Uhr", "Zebra"}},
      {"fr", {"cote", "coté", "côte", "côté", "élan", "Elbe", "œuf", "ogre"}},
      {"es", {"nada", "nz", "ñandú", "oso"}},
      {"en", {"nada", "ñandú", "nz", "oso"}},
      {"pl", {"lód", "luz", "ławka", "mz", "zwar", "źle", "żaba"}},
      {"tr", {"cz", "çaj", "hz", "Irak", "ısı", "ilik", "İzmir", "sz", "şeker"}},
      {"sv-SE", {"Zoo", "Åse", "Äpple", "Öst"}},
      {"ru", {"Ёлка", "Ель", "Жук"}},
      {"ja", {"あい", "がい", "かき", "キツネ", "さくら", "戦士"}},
  };
  for (const auto& [language, words] : cases) {
    // Starting from the reverse order makes the sort do the work; words with equal keys could also
    // stay reversed and be noticed.
    std::vector<std::string> sorted(words.rbegin(), words.rend());
    std::ranges::sort(sorted, {}, [&](const std::string& word) { return SortKey(word, language); });
    EXPECT_EQ(sorted, words) << language;
  }
}

TEST(Utf8, LeadsToLettersAndBack) {
  // These four letters take one, two, three and four bytes in UTF-8, so each length is covered
  // both ways.
  const std::string text = "aé€😀";
  EXPECT_EQ(LettersOf(text), U"aé€😀");
  std::string again;
  for (const char32_t letter : LettersOf(text)) AppendLetter(again, letter);
  EXPECT_EQ(again, text);
}

// A missing byte must not swallow the letter after it.
TEST(Utf8, MarksWhatIsNoLetter) {
  // The first two bytes begin a letter of three; together they give one mark, and the x is kept.
  EXPECT_EQ(LettersOf("\xE2\x82x"), U"\uFFFDx");
  // A continuation byte without a start, and a byte that UTF-8 does not use, give one mark each.
  EXPECT_EQ(LettersOf("\x80\xFFx"), U"\uFFFD\uFFFDx");
  std::string text;
  // The first number is a surrogate and the second lies just past the last code point, 0x10FFFF;
  // neither may be encoded.
  for (const char32_t letter : {0xD800, 0x11'0000}) AppendLetter(text, letter);
  EXPECT_EQ(text, "\uFFFD\uFFFD");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
