/*
 * Lower-cases text and builds sort keys from fixed tables of letters. A SortKeyWriter splits each
 * letter into its place in the alphabet, its accent and its case, and collects them in three
 * strings that Take() joins in this order. Two keys compared as plain strings therefore differ by
 * letters first, by accents only if the letters agree, and by case last.
 */
#include "engine/text/alphabet.h"

#include <algorithm>

#include "engine/text/letter_case.h"
#include "engine/text/utf8.h"

namespace OrvikGames::Tamsic {
namespace {

struct Capitals {
  char32_t first, last;
  char32_t small;       // of the first one
  char32_t spread = 1;  // 2 where each capital stands before its small letter
};

// Ranges break where something else stands between the letters, as the multiplication sign does
// between Ö and Ø.
constexpr Capitals capitals[] = {
    {U'A', U'Z', U'a'},    {U'À', U'Ö', U'à'},    {U'Ø', U'Þ', U'ø'},    {U'Ā', U'Į', U'ā', 2}, {U'İ', U'İ', U'i'},
    {U'Ĳ', U'Ķ', U'ĳ', 2}, {U'Ĺ', U'Ň', U'ĺ', 2}, {U'Ŋ', U'Ŷ', U'ŋ', 2}, {U'Ÿ', U'Ÿ', U'ÿ'},    {U'Ź', U'Ž', U'ź', 2},
    {U'Ơ', U'Ơ', U'ơ'},    {U'Ư', U'Ư', U'ư'},    {U'Ǎ', U'Ǜ', U'ǎ', 2}, {U'Ș', U'Ț', U'ș', 2}, {U'Ά', U'Ά', U'ά'},
    {U'Έ', U'Ί', U'έ'},    {U'Ό', U'Ό', U'ό'},    {U'Ύ', U'Ώ', U'ύ'},    {U'Α', U'Ϋ', U'α'},    {U'Ѐ', U'Џ', U'ѐ'},
    {U'А', U'Я', U'а'},    {U'Ґ', U'Ґ', U'ґ'},    {U'Ẁ', U'Ẅ', U'ẁ', 2}, {U'ẞ', U'ẞ', U'ß'},    {U'Ạ', U'Ỹ', U'ạ', 2},
};

// Each group is a letter and those that count as the same one with an accent.
constexpr std::u32string_view accented =
    U"aàáâãäåāăąǎạảấầẩẫậắằẳẵặ cçćĉċč dďđð eèéêëēĕėęěẹẻẽếềểễệ gĝğġģ hĥħ iìíîïĩīĭįıǐỉị jĵ kķ lĺļľŀł nñńņňŋ "
    U"oòóôõöøōŏőơǒọỏốồổỗộớờởỡợ rŕŗř sśŝşšș tţťŧț uùúûüũūŭůűųưǔǖǘǚǜụủứừửữự wŵẁẃẅ yýÿŷỳỵỷỹ zźżž "
    U"αά εέ ηή ιίϊΐ οό σς υύϋΰ ωώ её гґ "
    U"あぁ いぃ うぅゔ えぇ おぉ かが きぎ くぐ けげ こご さざ しじ すず せぜ そぞ ただ ちぢ つっづ てで とど "
    U"はばぱ ひびぴ ふぶぷ へべぺ ほぼぽ やゃ ゆゅ よょ わゎ '‘’ -‐–—";

struct Spelling {
  char32_t letter;
  std::u32string_view spelled;
};
// Sorted as these letters, except in a language that has the letter in its own alphabet, such as æ
// in Danish.
constexpr Spelling spellings[] = {{U'ß', U"ss"}, {U'æ', U"ae"}, {U'œ', U"oe"}, {U'ĳ', U"ij"}};

// Each group is a letter and those of the language's own that follow it.
struct Alphabet {
  std::string_view language;
  std::u32string_view own_letters;
};
// A group may hold several base letters: in Estonian z stands right after š, and so before t.
constexpr Alphabet alphabets[] = {
    {"cs", U"cč rř sš zž"},
    {"da", U"zæøå"},
    {"es", U"nñ"},
    {"et", U"sšzž wõäöü"},
    {"fi", U"zåäö"},
    {"hr", U"cčć dđ sš zž"},
    {"hu", U"oö uü"},
    {"lt", U"cč iy sš zž"},
    {"lv", U"cč gģ kķ lļ nņ sš zž"},
    {"nb", U"zæøå"},
    {"no", U"zæøå"},
    {"pl", U"aą cć eę lł nń oó sś zźż"},
    {"ro", U"aăâ iî sș tț"},
    {"sk", U"aä cč oô sš zž"},
    {"sl", U"cčć dđ sš zž"},
    {"sv", U"zåäö"},
    {"tr", U"cç gğ hı oö sş uü"},
    {"uk", U"гґ еє иії"},
};

// A letter's group, and how far it stands from the first one there.
struct Place {
  char32_t first;
  char32_t steps;
};

// Finds 'ć' in "cčć dđ" as {c, 2}. In the first group rfind() gives npos, and adding 1 wraps it to
// 0. A letter in no group, like the space that parts them, stands for itself.
Place Find(char32_t letter, std::u32string_view groups) {
  const std::size_t place = groups.find(letter);
  if (place == groups.npos || letter == U' ') return {letter, 0};
  const std::size_t first = groups.rfind(U' ', place) + 1;
  return {groups[first], static_cast<char32_t>(place - first)};
}

std::string_view WithoutRegion(std::string_view language) {
  return language.substr(0, language.find_first_of("-_"));
}

char32_t ToSmall(char32_t letter, bool is_turkish) {
  if (is_turkish && letter == U'I') return U'ı';
  for (const auto& [first, last, small, spread] : capitals) {
    // With a spread of 2, Ă lies 2 after Ā and becomes ā + 2, which is ă. An odd distance means
    // that the letter is small already.
    if (letter >= first && letter <= last) return (letter - first) % spread ? letter : small + (letter - first);
  }
  return letter;
}

bool IsTurkish(std::string_view language) {
  return EqualsInAnyCase(WithoutRegion(language), "tr");
}

class SortKeyWriter {
 public:
  explicit SortKeyWriter(std::string_view language) : is_turkish_(IsTurkish(language)) {
    for (const Alphabet& alphabet : alphabets) {
      if (EqualsInAnyCase(WithoutRegion(language), alphabet.language)) own_letters_ = alphabet.own_letters;
    }
  }

  void Add(char32_t letter) {
    const bool is_katakana = letter >= U'ァ' && letter <= U'ヶ';
    // Katakana is moved onto the hiragana of the same sound and then counts as a capital, so the
    // two differ only in the last part of the key.
    const char32_t small = is_katakana ? letter - U'ァ' + U'ぁ' : ToSmall(letter, is_turkish_);
    const auto spelling = std::ranges::find(spellings, small, &Spelling::letter);
    if (spelling == std::end(spellings) || IsOwn(small)) return Add(small, small != letter);
    for (const char32_t part : spelling->spelled) Add(part, small != letter);
  }

  // The zero is below all that Add() writes for accents and cases, so a text sorts before a longer
  // one that begins with it.
  std::u32string Take() { return letters_ + U'\0' + accents_ + U'\0' + cases_; }

 private:
  void Add(char32_t small, bool is_capital) {
    // The language's own letters keep their accent as part of the letter. Polish ć becomes c with
    // step 1, after every plain c and before d; where it is not an own letter, it is a c that
    // differs only in its accent.
    const Place place = IsOwn(small) ? Place{small, 0} : Find(small, accented);
    const Place own = Find(place.first, own_letters_);
    // The shift leaves room for 16 steps in a group, and an own group must not grow beyond that.
    letters_ += own.first << 4 | own.steps;
    // One is added so that a letter without an accent does not write the zero that separates the
    // parts.
    accents_ += place.steps + 1;
    cases_ += is_capital ? 2 : 1;
  }
  bool IsOwn(char32_t small) const { return own_letters_.find(small) != own_letters_.npos; }

  const bool is_turkish_;
  std::u32string_view own_letters_;
  std::u32string letters_, accents_, cases_;
};

}  // namespace

std::string LowerCased(std::string_view text, std::string_view language) {
  const bool is_turkish = IsTurkish(language);
  std::string lower;
  for (const char32_t letter : LettersOf(text)) AppendLetter(lower, ToSmall(letter, is_turkish));
  return lower;
}

std::u32string SortKey(std::string_view text, std::string_view language) {
  SortKeyWriter key(language);
  for (const char32_t letter : LettersOf(text)) key.Add(letter);
  return key.Take();
}

}  // namespace OrvikGames::Tamsic
