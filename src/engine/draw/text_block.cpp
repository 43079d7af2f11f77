/*
 * Breaks a text into lines and gives each glyph its place in a block. TextBlock::Of cuts the text
 * at line feeds, has each piece shaped once as a Paragraph, and then asks it by turns where a line
 * ends and which glyphs are left of it. Lines are first placed relative to their own anchor, and
 * moved together once the widest one is known. The y axis points upwards, so lines go down into
 * negative y.
 */
#include "engine/draw/text_block.h"

#include <algorithm>
#include <span>

namespace OrvikGames::Tamsic {
namespace {

// The same for every font, whose own ideas of it differ widely.
constexpr float usual_line_height = 1.2f;

// From U+3000 to U+9FFF, by their first byte in UTF-8.
bool IsIdeograph(std::string_view rest) {
  const auto first = static_cast<unsigned char>(rest.front());
  return first >= 0xE3 && first <= 0xE9;
}

bool CannotBeginLine(std::string_view rest) {
  constexpr std::string_view marks[] = {" ", "、", "。", "」", "』", "ー", "，", "！", "？", "）"};
  return std::ranges::any_of(marks, [&](std::string_view mark) { return rest.starts_with(mark); });
}

// The text between two line feeds.
class Paragraph {
 public:
  Paragraph(const Typeface& typeface, std::string_view text, const TextStyle& style)
      : text_(text), style_(style), glyphs_(typeface.Shape(text)) {}

  std::size_t GlyphCount() const { return glyphs_.size(); }
  float Advance(const Glyph& glyph) const { return (glyph.advance + style_.letter_spacing) * style_.size; }

  // Where the line ends that begins at `first`; it takes at least one letter.
  std::size_t LineEnd(std::size_t first) const {
    if (!style_.width) return glyphs_.size();
    // Room for rounding: a text must fit into the width that was measured for it.
    const float room = *style_.width + (style_.letter_spacing + 1e-3f) * style_.size;
    // The last places seen where the line may end: between words, and between any two letters. The
    // second is for a word that is wider than the whole line.
    std::size_t word = first, letter = first;
    float width = 0;
    for (std::size_t i = first; i < glyphs_.size(); ++i) {
      // Glyphs of the same letter, such as a base and its accent, are never parted.
      if (i > first && glyphs_[i].letter != glyphs_[i - 1].letter) {
        letter = i;
        if (MayBreakBefore(i)) word = i;
      }
      width += Advance(glyphs_[i]);
      // A space may stick out, as Line() drops it from the end anyway.
      if (width > room && !IsSpace(i) && letter > first) return word > first ? word : letter;
    }
    return glyphs_.size();
  }

  // Without the spaces at its end.
  std::span<const Glyph> Line(std::size_t first, std::size_t end) const {
    while (end > first && IsSpace(end - 1)) --end;
    return std::span(glyphs_).subspan(first, end - first);
  }

 private:
  // A glyph's letter is a byte offset into the whole paragraph, not into its line.
  std::string_view From(std::size_t glyph) const { return text_.substr(glyphs_[glyph].letter); }
  bool IsSpace(std::size_t glyph) const { return From(glyph).front() == ' '; }
  bool MayBreakBefore(std::size_t glyph) const {
    const std::string_view before = From(glyph - 1), here = From(glyph);
    // "well-known" may break after its hyphen, but the minus in "a -5" stays with its number, as
    // does one at the very start.
    const bool is_after_hyphen = before.front() == '-' && glyph > 1 && !IsSpace(glyph - 2);
    return !CannotBeginLine(here) &&
           (IsSpace(glyph - 1) || is_after_hyphen || IsIdeograph(before) || IsIdeograph(here));
  }

  const std::string_view text_;
  const TextStyle& style_;
  const std::vector<Glyph> glyphs_;
};

}  // namespace

TextBlock TextBlock::Of(const Typeface& typeface, std::string_view text, const TextStyle& style) {
  TextBlock block;
  block.type_size = style.size;
  if (text.empty()) return block;
  const float line_height = (usual_line_height + style.line_spacing) * style.size;
  // Centres ascent and descent in the usual height: with 0.8 and 0.2 of it, 0.1 is left above, and
  // the base line lies 0.9 below the top.
  const float base_line = (usual_line_height + typeface.Ascent() - typeface.Descent()) / 2 * style.size;
  // With <= rather than <, a text that ends in a line feed gets an empty last line.
  for (std::size_t begin = 0; begin <= text.size();) {
    const std::size_t feed = std::min(text.find('\n', begin), text.size());
    const std::size_t length = feed - begin - (feed > begin && text[feed - 1] == '\r');
    const Paragraph paragraph(typeface, text.substr(begin, length), style);
    std::size_t first = 0;
    // Runs at least once, so that an empty paragraph still takes up a line.
    do {
      const std::size_t end = paragraph.LineEnd(first);
      const auto line = paragraph.Line(first, end);
      // Advance() adds spacing after the last glyph too; this takes that one off again.
      float width = line.empty() ? 0 : -style.letter_spacing * style.size;
      for (const Glyph& glyph : line) width += paragraph.Advance(glyph);
      Vec2 pen = {-width * style.alignment, -base_line - line_height * block.line_count++};
      for (const Glyph& glyph : line) {
        block.glyphs.push_back({glyph.file, glyph.index, pen + glyph.offset * style.size});
        pen.x += paragraph.Advance(glyph);
      }
      block.size.x = std::max(block.size.x, width);
      first = end;
    } while (first < paragraph.GlyphCount());
    begin = feed + 1;
  }
  // The spacing lies between lines: two of size 10 with a spacing of 0.5 are 2 * 17 - 5 = 29 high.
  block.size.y = line_height * block.line_count - style.line_spacing * style.size;
  // With an alignment of 0.5, a line of 60 in a block of 100 began at -30 and now begins at 20.
  for (Placed& glyph : block.glyphs) glyph.pen.x += block.size.x * style.alignment;
  return block;
}

}  // namespace OrvikGames::Tamsic
