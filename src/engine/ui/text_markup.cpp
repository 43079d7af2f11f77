/*
 * Splits a marked-up string into plain letters, colour changes and pictures, the latter two tied
 * to offsets in those letters. The reader copies text up to an angle bracket and tries what
 * follows as a tag; if that fails, only the bracket is copied and reading goes on right behind it.
 * WithoutMarkup is the counterpart: it marks brackets so that the reader takes them literally.
 */
#include "engine/ui/text_markup.h"

#include <algorithm>
#include <cctype>
#include <utility>

#include "engine/geometry/numbers.h"
#include "engine/text/parse_number.h"

namespace OrvikGames::Tamsic {
namespace {

// Right after an angle bracket, it says that no markup begins there.
constexpr char no_markup = '\x1B';

// The digits are taken as unsigned because isxdigit is undefined for negative values, which bytes
// of non-ASCII letters can be.
bool IsHexColour(std::string_view text) {
  return (text.size() == 7 || text.size() == 9) && text.front() == '#' &&
         std::ranges::all_of(text.substr(1), [](unsigned char digit) { return std::isxdigit(digit); });
}

// Cuts the next key="value" off, in which the quotes may be missing, or all but the key.
std::pair<std::string_view, std::string_view> TakePart(std::string_view& tag) {
  const auto take = [&](std::string_view ends) {
    const std::string_view taken = tag.substr(0, tag.find_first_of(ends));
    tag.remove_prefix(taken.size());
    return taken;
  };
  const auto skip = [&](char mark) {
    const bool is_there = tag.starts_with(mark);
    tag.remove_prefix(is_there);
    return is_there;
  };
  // From sprite="statIcons" index=2 this takes "sprite" and "statIcons", drops the closing quote
  // and the space, and leaves index=2 for the next call.
  const std::string_view key = take("= ");
  std::string_view value;
  if (skip('=')) value = skip('"') ? take("\"") : take(" ");
  skip('"');
  while (skip(' ')) {
  }
  return {key, value};
}

const TextPictures::Picture* FindPicture(std::string_view tag, const TextPictures& pictures) {
  std::string_view set, name;
  std::optional<int> index;
  while (!tag.empty()) {
    const auto [key, value] = TakePart(tag);
    if (key == "sprite")
      set = value;
    else if (key == "name")
      name = value;
    else if (key != "index" || !(index = ParseNumber<int>(value)))
      return nullptr;
  }
  int place = 0;
  for (const TextPictures::Picture& picture : pictures.picture) {
    if (!set.empty() && picture.set != set) continue;
    // An index wins over a name and counts only the pictures that passed the set check; without a
    // set, it counts them all. The first match decides, even if it has no sprite.
    if (index ? place++ == *index : !name.empty() && picture.name == name) return picture.sprite ? &picture : nullptr;
  }
  return nullptr;
}

class MarkupReader {
 public:
  explicit MarkupReader(const TextPictures* pictures) : pictures_(pictures) {}

  StyledText Read(std::string_view text) {
    while (!text.empty()) {
      const std::string_view plain = text.substr(0, text.find('<'));
      styled_.letters += plain;
      text.remove_prefix(plain.size());
      const std::size_t end = text.find('>');
      // The tag ends at the first closing bracket. In "<<color=#FF0000>" the first try fails on
      // "<color=#FF0000", one bracket becomes text, and the second try succeeds.
      if (end != text.npos && Apply(text.substr(1, end - 1))) {
        text.remove_prefix(end + 1);
      } else if (!text.empty()) {
        styled_.letters += '<';
        // The mark goes together with its bracket, so it never reaches the letters.
        text.remove_prefix(text.substr(1).starts_with(no_markup) ? 2 : 1);
      }
    }
    return std::move(styled_);
  }

 private:
  // Returns whether it is markup.
  bool Apply(std::string_view tag) {
    constexpr std::string_view colour = "color=";
    if (tag.starts_with("sprite")) return AddPicture(tag);
    // A closing tag with no colour open is not markup and stays in the text.
    if (tag == "/color" && !colours_.empty()) {
      colours_.pop_back();
    } else if (tag.starts_with(colour) && IsHexColour(tag.substr(colour.size()))) {
      colours_.push_back(Numbers::Parse(tag.substr(colour.size())).As<Colour>());
    } else {
      return false;
    }
    // Closing a colour returns to the one around it, or to none. "a<color=#FF0000>b</color>c"
    // gives the letters "abc", with red from offset 1 and none from offset 2.
    const auto present = colours_.empty() ? std::nullopt : std::optional(colours_.back());
    styled_.colourings.push_back({styled_.letters.size(), present});
    return true;
  }

  bool AddPicture(std::string_view tag) {
    const TextPictures::Picture* const picture = pictures_ ? FindPicture(tag, *pictures_) : nullptr;
    if (!picture) return false;
    styled_.pictures.push_back({styled_.letters.size(), picture->name, picture->sprite, picture->takes_text_colour});
    styled_.letters += StyledText::Picture::stand_in;
    return true;
  }

  const TextPictures* const pictures_;
  StyledText styled_;
  std::vector<Colour> colours_;
};

}  // namespace

void TextPictures::Picture::Describe(Fields<Picture>& fields) {
  fields("set", &Picture::set)("name", &Picture::name)("sprite", &Picture::sprite);
  fields("takesTextColour", &Picture::takes_text_colour);
}

StyledText ReadMarkup(std::string_view text, const TextPictures* pictures) {
  return MarkupReader(pictures).Read(text);
}

std::string WithoutMarkup(std::string_view text) {
  std::string literal;
  for (const char letter : text) {
    literal += letter;
    // "<3" gets the mark between its two letters, and ReadMarkup gives "<3" back.
    if (letter == '<') literal += no_markup;
  }
  return literal;
}

}  // namespace OrvikGames::Tamsic
