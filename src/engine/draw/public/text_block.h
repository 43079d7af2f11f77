#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/draw/texture.h"
#include "engine/geometry/colour.h"
#include "engine/geometry/vectors.h"

namespace OrvikGames::Tamsic {

class FontFile;

// A text in lines, ready to be drawn. It refers to its typeface, which must outlive it.
struct TextBlock {
  struct Placed {
    const FontFile* file;
    std::uint32_t index;
    // On the base line, from the upper-left corner of the block.
    Vec2 pen;
    // In place of that of the text, which still fades it.
    std::optional<Colour> colour;

    Colour ColourWithin(Colour text) const { return colour ? colour->WithAlpha(colour->alpha * text.alpha) : text; }
  };
  struct Picture {
    Shared<const Sprite> sprite;
    // From the upper-left corner of the block.
    Rect place;
    bool takes_colour;
  };

  std::vector<Placed> glyphs;
  std::vector<Picture> pictures;
  float type_size = 0;
  Vec2 size;
  int line_count = 0;
  // Otherwise it ends in "…", or breaks within a word.
  bool fits = true;
};

}  // namespace OrvikGames::Tamsic
