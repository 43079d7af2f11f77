#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry/vectors.h"

namespace OrvikGames::Tamsic {

class FontFile;

// All measures of type are shares of its size, so that a text breaks at the same words on every screen.
struct Glyph {
  const FontFile* file;
  std::uint32_t index;
  // Where in the text its letters begin, in bytes.
  std::uint32_t letter;
  float advance;
  Vec2 offset;
};

// Font files that serve as one: each letter comes from the first that has it. The others are opened when needed.
class Typeface final {
 public:
  // Throws std::invalid_argument if the first file cannot be used.
  explicit Typeface(std::vector<std::string> paths);
  ~Typeface();

  // Above and below the base line; both are positive.
  float Ascent() const;
  float Descent() const;

  // The glyphs of a line of UTF-8, from left to right. Bytes that are no letters become replacement marks.
  std::vector<Glyph> Shape(std::string_view text) const;

 private:
  const FontFile& FileFor(char32_t letter) const;

  const std::vector<std::string> paths_;
  mutable std::vector<std::unique_ptr<FontFile>> files_;  // null where one is missing
};

}  // namespace OrvikGames::Tamsic
