#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/text_block.h"
#include "engine/draw/typeface.h"

namespace OrvikGames::Tamsic {

// Letters, with pictures between them and with colours of their own.
struct StyledText {
  // Its place is taken by a letter that no line breaks at.
  struct Picture {
    static constexpr std::string_view stand_in = "\u00A0";
    std::size_t letter;
    std::string name;
    Shared<const Sprite> sprite;
    bool takes_colour;
  };
  // From this letter to the next of these; none is the colour of the text.
  struct Colouring {
    std::size_t letter;
    std::optional<Colour> colour;
  };

  std::string letters;
  std::vector<Picture> pictures = {};
  std::vector<Colouring> colourings = {};
};

struct TextStyle {
  float size = 1;
  // What has no room shrinks down to this size, and then ends in "…". If it is 0, it keeps its size and reaches beyond.
  float least_size = 0;
  // Shares of the size: between letters, and beyond the usual distance between lines.
  float letter_spacing = 0, line_spacing = 0;
  // Of shorter lines within the block: 0 is left, 1 is right.
  float alignment = 0;
  // Lines break at spaces, after hyphens and between ideographs, and within a word only if it is too long on its own.
  // Otherwise they break only at line feeds.
  bool wraps = true;

  bool operator==(const TextStyle&) const = default;
};

// Where a caret can stand: to the left of the letter that begins at this byte, or of the end of a paragraph.
struct CaretPlace {
  std::size_t letter = 0;
  // As wide as the letter, and as high as the line.
  Rect rect;
};

// A text whose letters are measured, once for all sizes and widths in which it may be set. It refers to its typeface,
// which must outlive it.
class ShapedText final {
 public:
  ShapedText() = default;
  ShapedText(const Typeface& typeface, const StyledText& text);

  TextBlock Set(const TextStyle& style, Vec2 room) const;
  // The size of that block. A text without letters takes no room.
  Vec2 Measure(const TextStyle& style, Vec2 room) const;
  // In that block, from its upper-left corner. A text without letters has none.
  std::vector<CaretPlace> CaretPlaces(const TextStyle& style, Vec2 room) const;

 private:
  class Typesetter;
  struct Letter {
    Glyph glyph;
    std::optional<Colour> colour = {};
    std::optional<std::size_t> picture = {};
    bool is_space = false, may_begin_line = false;
  };

  void Append(std::string_view paragraph, std::size_t begin, const StyledText& text);

  const Typeface* typeface_ = nullptr;
  std::vector<Letter> letters_;
  // One more for each line feed; the second are bytes of the text.
  std::vector<std::size_t> paragraph_ends_, paragraph_bytes_;
  std::vector<StyledText::Picture> pictures_;
};

}  // namespace OrvikGames::Tamsic
