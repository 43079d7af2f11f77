/*
 * Measures the letters of a text once, and afterwards sets them into lines for whatever size and
 * room is asked. The constructor shapes each paragraph through Append into flat lists, which
 * setting leaves unchanged. Each request builds a short-lived Typesetter that does its fitting in
 * its own constructor: Fit tries sizes, Break fills the lines for each, Cut shortens what has no
 * room, and Balance evens out centred lines. Size, Place and CaretPlaces then only read the
 * result. Break must run before widths or heights are tested, since it sets the size by which the
 * room is divided.
 */
#include "engine/draw/shaped_text.h"

#include <algorithm>
#include <span>

namespace OrvikGames::Tamsic {
namespace {

// The same for every font, whose own ideas of it differ widely.
constexpr float usual_line_height = 1.2f;
// What of that lies above and below the letters, and may reach beyond the room.
constexpr float leading = 0.2f;
// Of pictures between letters, and how far they reach below the base line.
constexpr float picture_height = 1.1f, picture_depth = 0.2f;
// Room for rounding: a text must fit into the size that was measured for it.
constexpr float slack = 1e-3f;

// From U+3000 to U+9FFF, by their first byte in UTF-8.
bool IsIdeograph(std::string_view rest) {
  const auto first = static_cast<unsigned char>(rest.front());
  return first >= 0xE3 && first <= 0xE9;
}

// The space is among them, so of several spaces in a row all stay with the line above, where
// LineOf leaves them out of the width.
bool CannotBeginLine(std::string_view rest) {
  constexpr std::string_view marks[] = {" ", "、", "。", "」", "』", "ー", "，", "！", "？", "）"};
  return std::ranges::any_of(marks, [&](std::string_view mark) { return rest.starts_with(mark); });
}

// Glyphs of one letter, such as a base and its accent, share an offset and stay together. A hyphen
// allows a break only behind something other than a space: "well-known" may break before the "k",
// but "-5" stays whole.
bool MayBreakBefore(std::string_view text, const std::vector<Glyph>& glyphs, std::size_t i) {
  if (i == 0 || glyphs[i].letter == glyphs[i - 1].letter) return false;
  const std::string_view before = text.substr(glyphs[i - 1].letter), here = text.substr(glyphs[i].letter);
  const bool is_after_hyphen = before.front() == '-' && i > 1 && text[glyphs[i - 2].letter] != ' ';
  return !CannotBeginLine(here) &&
         (before.front() == ' ' || is_after_hyphen || IsIdeograph(before) || IsIdeograph(here));
}

// The last entry that begins at or before the letter wins, so the entries must be in ascending
// order. With red from 2 and none from 5, letters 2 to 4 are red and later ones take the colour of
// the text.
std::optional<Colour> ColourAt(std::size_t letter, const StyledText& text) {
  std::optional<Colour> colour;
  for (const StyledText::Colouring& colouring : text.colourings) {
    if (colouring.letter <= letter) colour = colouring.colour;
  }
  return colour;
}

}  // namespace

ShapedText::ShapedText(const Typeface& typeface, const StyledText& text)
    : typeface_(&typeface), pictures_(text.pictures) {
  const std::string_view letters = text.letters;
  // The end of the text counts as a beginning too, so "a\n" has two paragraphs, the second of them
  // empty. An empty text has none.
  for (std::size_t begin = 0; !letters.empty() && begin <= letters.size();) {
    const std::size_t feed = std::min(letters.find('\n', begin), letters.size());
    // Without the first test, an empty paragraph would look at the byte before its own beginning.
    const std::size_t length = feed - begin - (feed > begin && letters[feed - 1] == '\r');
    Append(letters.substr(begin, length), begin, text);
    paragraph_bytes_.push_back(begin + length);
    begin = feed + 1;
  }
}

void ShapedText::Append(std::string_view paragraph, std::size_t begin, const StyledText& text) {
  const std::vector<Glyph> glyphs = typeface_->Shape(paragraph);
  for (std::size_t i = 0; i < glyphs.size(); ++i) {
    Letter& letter = letters_.emplace_back();
    letter.glyph = glyphs[i];
    letter.is_space = paragraph[glyphs[i].letter] == ' ';
    letter.may_begin_line = MayBreakBefore(paragraph, glyphs, i);
    // From here on the offset counts from the beginning of the whole text, as those of colourings
    // and pictures do. The lines above need it within the paragraph.
    letter.glyph.letter += static_cast<std::uint32_t>(begin);
    letter.colour = ColourAt(letter.glyph.letter, text);
    const auto picture = std::ranges::find(pictures_, letter.glyph.letter, &StyledText::Picture::letter);
    if (picture == pictures_.end()) continue;
    letter.picture = picture - pictures_.begin();
    const Vec2 size = picture->sprite->Size();
    // The picture keeps its proportions: one of 64 by 32 advances by 1.1 * 64 / 32 = 2.2 times the
    // size. One without height takes no width, instead of dividing by zero.
    letter.glyph.advance = size.y > 0 ? picture_height * size.x / size.y : 0;
  }
  // An empty paragraph repeats the end of the one before, so the ends never decrease, which the
  // search in CutLine relies on.
  paragraph_ends_.push_back(letters_.size());
}

// Finds the size and the lines of a text. All measures but the size itself are shares of it.
class ShapedText::Typesetter {
 public:
  Typesetter(const ShapedText& text, const TextStyle& style, Vec2 room)
      : text_(text), letters_(text.letters_), style_(style), room_(room) {
    // Without paragraphs there are no lines, and Width() must not be called, as it reads the
    // widest of them.
    if (text.paragraph_ends_.empty()) return;
    Fit();
    if (style.alignment == 0.5f) Balance();
  }

  Vec2 Size() const { return lines_.empty() ? Vec2() : Vec2{Width(), HeightOf(lines_.size())} * size_; }
  TextBlock Place() const;
  std::vector<CaretPlace> CaretPlaces() const;

 private:
  struct Line {
    std::size_t begin, end;  // without the spaces at its end
    float width;
    bool is_cut = false;
  };

  float LineHeight() const { return usual_line_height + style_.line_spacing; }
  // Extra spacing lies only between lines: three lines with a spacing of 0.1 are 3 * 1.3 - 0.1 =
  // 3.8 high.
  float HeightOf(std::size_t lines) const { return LineHeight() * static_cast<float>(lines) - style_.line_spacing; }
  float Width() const { return std::ranges::max_element(lines_, {}, &Line::width)->width; }
  bool IsTooWide(float width) const { return width > room_.x / size_ + slack; }
  // One line at size 20 makes a block 24 high, yet fits into a room of 20.
  bool IsTooHigh(std::size_t lines) const { return HeightOf(lines) - leading > room_.y / size_ + slack; }
  // Every glyph brings its spacing along, so sums over a line start at minus one spacing: there is
  // none after the last.
  float Advance(const Glyph& glyph) const { return glyph.advance + style_.letter_spacing; }

  void Fit();
  void Break(float size);
  void Balance();
  std::size_t LineEnd(std::size_t first, std::size_t end);
  Line LineOf(std::size_t begin, std::size_t end) const;
  void Cut();
  void CutLine(Line& line) const;
  void Put(const Letter& letter, Vec2& pen, TextBlock& block) const;

  const ShapedText& text_;
  const std::vector<Letter>& letters_;
  const TextStyle& style_;
  Vec2 room_;
  float size_ = 0;
  std::vector<Line> lines_;
  std::vector<Glyph> dots_;
  bool breaks_words_ = false;
};

// Sizes go down in steps, so that neighbours of about the same length look alike and share their glyphs.
void ShapedText::Typesetter::Fit() {
  // Without a least size the loop below is skipped and the text is set once, at its full size.
  // From 32 down to 16 it tries 32, 30 and so on to 18, and 16 follows after the loop.
  const float least = style_.least_size > 0 ? std::min(style_.least_size, style_.size) : style_.size;
  float size_with_broken_words = 0;
  for (float size = style_.size; size > least; size -= style_.size / 16) {
    Break(size);
    if (IsTooWide(Width()) || IsTooHigh(lines_.size())) continue;
    if (!breaks_words_) return;
    // It would fit, but with a broken word; a smaller size that keeps words whole is still
    // preferred.
    size_with_broken_words = std::max(size, size_with_broken_words);
  }
  Break(least);
  // If words break even at the least size, shrinking gained nothing, and the largest size that
  // fitted is taken.
  if (breaks_words_ && size_with_broken_words > 0) return Break(size_with_broken_words);
  if (style_.least_size > 0) Cut();
}

void ShapedText::Typesetter::Break(float size) {
  size_ = size;
  lines_.clear();
  breaks_words_ = false;
  std::size_t begin = 0;
  for (const std::size_t paragraph_end : text_.paragraph_ends_) {
    // Runs at least once, so that an empty paragraph has a line as well.
    do {
      const std::size_t end = LineEnd(begin, paragraph_end);
      lines_.push_back(LineOf(begin, end));
      begin = end;
    } while (begin < paragraph_end);
  }
}

// A single word below a long line looks lost, so the lines become as short as their number allows.
void ShapedText::Typesetter::Balance() {
  constexpr int halvings = 6;
  const std::size_t count = lines_.size();
  if (count == text_.paragraph_ends_.size() || breaks_words_ || std::ranges::any_of(lines_, &Line::is_cut)) return;
  // The number of lines is kept at the upper bound and not at the lower. Six halvings narrow a
  // width of 640 pixels down to steps of 10.
  float too_narrow = 0, wide_enough = Width() * size_;
  for (int i = 0; i < halvings; ++i) {
    room_.x = (too_narrow + wide_enough) / 2;
    Break(size_);
    (lines_.size() > count || breaks_words_ ? too_narrow : wide_enough) = room_.x;
  }
  // The last width tried may have been too narrow, so the lines are broken once more at the best
  // one.
  room_.x = wide_enough;
  Break(size_);
}

// A line takes at least one letter.
std::size_t ShapedText::Typesetter::LineEnd(std::size_t first, std::size_t end) {
  if (!style_.wraps) return end;
  // The last places where a line could break: before a word, and before a letter with all its
  // glyphs.
  std::size_t word = first, letter = first;
  float width = -style_.letter_spacing;
  for (std::size_t i = first; i < end; ++i) {
    if (i > first && letters_[i].glyph.letter != letters_[i - 1].glyph.letter) letter = i;
    if (i > first && letters_[i].may_begin_line) word = i;
    width += Advance(letters_[i].glyph);
    // Spaces may hang over the edge, and the first letter stays however wide it is, or Break would
    // never advance. With room for 8 equal letters, "hello world" breaks before the "w", and
    // "extraordinary" after 8 letters, as a broken word.
    if (!IsTooWide(width) || letters_[i].is_space || letter == first) continue;
    breaks_words_ |= word == first;
    return word > first ? word : letter;
  }
  return end;
}

ShapedText::Typesetter::Line ShapedText::Typesetter::LineOf(std::size_t begin, std::size_t end) const {
  while (end > begin && letters_[end - 1].is_space) --end;
  Line line = {begin, end, begin < end ? -style_.letter_spacing : 0};
  for (std::size_t i = begin; i < end; ++i) line.width += Advance(letters_[i].glyph);
  return line;
}

void ShapedText::Typesetter::Cut() {
  std::size_t count = lines_.size();
  while (count > 1 && IsTooHigh(count)) --count;
  // If lines were dropped, the last that remains ends in dots even when it is narrow enough.
  const bool is_short = count < lines_.size();
  lines_.resize(count);
  for (Line& line : lines_) {
    if (IsTooWide(line.width) || (is_short && &line == &lines_.back())) {
      if (dots_.empty()) dots_ = text_.typeface_->Shape("…");
      CutLine(line);
    }
  }
}

// The last one may take letters of a word that would not fit as a whole.
void ShapedText::Typesetter::CutLine(Line& line) const {
  float dots_width = 0;
  for (const Glyph& dot : dots_) dots_width += Advance(dot);
  // The search runs to the end of the paragraph, not of the line, so letters that Break had moved
  // to the next line can come back.
  const std::size_t paragraph_end = *std::ranges::lower_bound(text_.paragraph_ends_, line.end);
  std::size_t end = line.begin;
  for (float width = dots_width - style_.letter_spacing; end < paragraph_end; ++end) {
    width += Advance(letters_[end].glyph);
    if (IsTooWide(width)) break;
  }
  // Not between a letter and its accents.
  while (end > line.begin && end < paragraph_end && letters_[end].glyph.letter == letters_[end - 1].glyph.letter) --end;
  line = LineOf(line.begin, end);
  // LineOf has dropped spaces before the dots. It gives an empty line no width at all, so the
  // spacing after the last dot is taken off here.
  line.width += dots_width - (line.begin < line.end ? 0 : style_.letter_spacing);
  line.is_cut = true;
}

TextBlock ShapedText::Typesetter::Place() const {
  TextBlock block;
  if (lines_.empty()) return block;
  block.type_size = size_;
  block.size = Size();
  block.fits = !breaks_words_ && std::ranges::none_of(lines_, &Line::is_cut);
  const Typeface& typeface = *text_.typeface_;
  const float width = Width();
  // Centres the letters in the line: with an ascent of 0.8 and a descent of 0.2 the base line is
  // 0.9 below the top, which leaves 0.1 above and below them.
  float base_line = (usual_line_height + typeface.Ascent() - typeface.Descent()) / 2;
  for (const Line& line : lines_) {
    // Lines are aligned within the widest of them, not within the room. Heights are negative, as
    // the block hangs down from its upper-left corner.
    Vec2 pen = {(width - line.width) * style_.alignment * size_, -base_line * size_};
    for (std::size_t i = line.begin; i < line.end; ++i) Put(letters_[i], pen, block);
    if (line.is_cut) {
      const auto colour = line.begin < line.end ? letters_[line.end - 1].colour : std::nullopt;
      for (const Glyph& dot : dots_) Put({dot, colour}, pen, block);
    }
    base_line += LineHeight();
  }
  block.line_count = static_cast<int>(lines_.size());
  return block;
}

void ShapedText::Typesetter::Put(const Letter& letter, Vec2& pen, TextBlock& block) const {
  const Glyph& glyph = letter.glyph;
  if (letter.picture) {
    const StyledText::Picture& picture = text_.pictures_[*letter.picture];
    // The pen is on the base line; at size 20 the picture begins 4 below it and is 22 high.
    const Rect place = {pen - Vec2{0, picture_depth * size_}, Vec2{glyph.advance, picture_height} * size_};
    block.pictures.push_back({picture.sprite, place, picture.takes_colour});
  } else {
    block.glyphs.push_back({glyph.file, glyph.index, pen + glyph.offset * size_, letter.colour});
  }
  pen.x += Advance(glyph) * size_;
}

// Spaces at the end of a line take room here, so that the caret moves when one is typed.
std::vector<CaretPlace> ShapedText::Typesetter::CaretPlaces() const {
  std::vector<CaretPlace> places;
  Vec2 corner;
  const auto add = [&](std::size_t letter, float width) {
    // Glyphs of the same letter widen its place instead of adding another.
    if (places.empty() || places.back().letter != letter) {
      places.push_back({letter, {corner * size_, Vec2{0, usual_line_height} * size_}});
    }
    places.back().rect.size.x += width * size_;
    corner.x += width;
  };
  std::size_t paragraph = 0;
  for (std::size_t i = 0; i < lines_.size(); ++i) {
    const std::size_t paragraph_end = text_.paragraph_ends_[paragraph];
    // Up to the beginning of the next line, which takes in the spaces that LineOf left out.
    const std::size_t end = i + 1 < lines_.size() ? std::min(lines_[i + 1].begin, paragraph_end) : paragraph_end;
    corner = {(Width() - lines_[i].width) * style_.alignment,
              -LineHeight() * static_cast<float>(i) - usual_line_height};
    for (std::size_t letter = lines_[i].begin; letter < end; ++letter) {
      add(letters_[letter].glyph.letter, Advance(letters_[letter].glyph));
    }
    // The end of a paragraph gets a place without width: "a\nb" has places at bytes 0, 1, 2 and 3.
    if (end == paragraph_end) add(text_.paragraph_bytes_[paragraph++], 0);
  }
  return places;
}

// Nothing is kept between calls, so this and the two below repeat the whole fitting, and agree for
// the same style and room.
TextBlock ShapedText::Set(const TextStyle& style, Vec2 room) const {
  return Typesetter(*this, style, room).Place();
}

Vec2 ShapedText::Measure(const TextStyle& style, Vec2 room) const {
  return Typesetter(*this, style, room).Size();
}

std::vector<CaretPlace> ShapedText::CaretPlaces(const TextStyle& style, Vec2 room) const {
  return Typesetter(*this, style, room).CaretPlaces();
}

}  // namespace OrvikGames::Tamsic
