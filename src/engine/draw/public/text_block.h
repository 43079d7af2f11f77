#pragma once

#include <cstddef>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/draw/typeface.h"

namespace OrvikGames::Tamsic {

struct TextStyle {
  float size = 1;
  // Shares of the size: between letters, and beyond the usual distance between lines.
  float letter_spacing = 0, line_spacing = 0;
  // Of shorter lines within the block: 0 is left, 1 is right.
  float alignment = 0;
  // Lines break at spaces, after hyphens and between ideographs, and within a word only if it is too long on its own.
  // Without a width they break only at line feeds.
  std::optional<float> width = {};

  bool operator==(const TextStyle&) const = default;
};

// A text in lines. It refers to its typeface, which must outlive it.
struct TextBlock {
  struct Placed {
    const FontFile* file;
    std::uint32_t index;
    // On the base line, from the upper-left corner of the block.
    Vec2 pen;
  };

  static TextBlock Of(const Typeface& typeface, std::string_view text, const TextStyle& style);

  std::vector<Placed> glyphs;
  float type_size = 0;
  Vec2 size;
  int line_count = 0;
};

}  // namespace OrvikGames::Tamsic
