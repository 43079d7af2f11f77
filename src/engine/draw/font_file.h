#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include <ft2build.h>
#include <hb.h>
#include FT_FREETYPE_H

#include "engine/pictures/pixels.h"

namespace OrvikGames::Tamsic {

// One font file: HarfBuzz picks and places its glyphs, FreeType draws them.
class FontFile final {
 public:
  struct Picture {
    Pixels pixels;          // white; none for a blank
    int left = 0, top = 0;  // from the pen
  };

  // Null if it cannot be used.
  static std::unique_ptr<FontFile> Open(const std::string& path);
  FontFile(const FontFile&) = delete;
  FontFile& operator=(const FontFile&) = delete;
  ~FontFile();

  std::uint64_t Id() const { return id_; }
  hb_font_t* Shaper() const { return shaper_; }
  // From the units of the file to shares of the size.
  float Share(int units) const { return static_cast<float>(units) / face_->units_per_EM; }
  float Ascent() const { return Share(face_->ascender); }
  float Descent() const { return -Share(face_->descender); }
  bool Has(char32_t letter) const;

  // `shift` is how far to the right of a whole pixel the pen stands.
  Picture Draw(std::uint32_t glyph, float pixel_size, float shift) const;

 private:
  FontFile();

  const std::uint64_t id_;
  FT_Library library_ = nullptr;
  FT_Face face_ = nullptr;
  hb_font_t* shaper_ = nullptr;
};

}  // namespace OrvikGames::Tamsic
