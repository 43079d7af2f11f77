/*
 * Reads a font with both FreeType and HarfBuzz and draws single glyphs as white pictures with
 * their coverage as alpha. Open is the one way to get a file, so the other methods can count on a
 * scalable face.
 */
#include "font_file.h"

#include <cmath>

namespace OrvikGames::Tamsic {
namespace {

std::uint64_t last_id = 0;

// FreeType counts in 64ths of a pixel.
FT_Pos Fixed(float pixels) {
  return std::lround(pixels * 64);
}

}  // namespace

FontFile::FontFile() : id_(++last_id) {}

FontFile::~FontFile() {
  // FT_Done_FreeType also frees the face, which therefore needs no call of its own.
  hb_font_destroy(shaper_);
  FT_Done_FreeType(library_);
}

std::unique_ptr<FontFile> FontFile::Open(const std::string& path) {
  std::unique_ptr<FontFile> file(new FontFile());
  if (FT_Init_FreeType(&file->library_) || FT_New_Face(file->library_, path.c_str(), 0, &file->face_)) return nullptr;
  if (!FT_IS_SCALABLE(file->face_)) return nullptr;
  hb_blob_t* const bytes = hb_blob_create_from_file(path.c_str());
  hb_face_t* const face = hb_face_create(bytes, 0);
  file->shaper_ = hb_font_create(face);
  // The font and the face hold references of their own, so ours can go.
  hb_face_destroy(face);
  hb_blob_destroy(bytes);
  return file;
}

bool FontFile::Has(char32_t letter) const {
  hb_codepoint_t glyph = 0;
  return hb_font_get_nominal_glyph(shaper_, letter, &glyph);
}

FontFile::Picture FontFile::Draw(std::uint32_t glyph, float pixel_size, float shift) const {
  FT_Vector pen = {Fixed(shift), 0};
  // Shifts the outline before it is rendered, so that the edges get the right coverage for a pen
  // between pixels.
  FT_Set_Transform(face_, nullptr, &pen);
  if (FT_Set_Char_Size(face_, 0, Fixed(pixel_size), 72, 72)) return {};
  if (FT_Load_Glyph(face_, glyph, FT_LOAD_RENDER | FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return {};
  const FT_Bitmap& bitmap = face_->glyph->bitmap;
  if (bitmap.width == 0 || bitmap.rows == 0) return {};
  // A clear frame, so that the edges stay soft when the glyph is turned or stretched.
  Picture picture = {Pixels(static_cast<int>(bitmap.width) + 2, static_cast<int>(bitmap.rows) + 2),
                     face_->glyph->bitmap_left - 1, face_->glyph->bitmap_top + 1};
  Pixels& pixels = picture.pixels;
  pixels.values.assign(pixels.values.size(), Pixel::Of(255, 255, 255, 0));
  for (int y = 1; y < pixels.height - 1; ++y) {
    // The bitmap starts one pixel in, within the clear frame, and its rows are pitch bytes apart,
    // which may be more than its width.
    for (int x = 1; x < pixels.width - 1; ++x) pixels.At(x, y).alpha = bitmap.buffer[(y - 1) * bitmap.pitch + x - 1];
  }
  return picture;
}

}  // namespace OrvikGames::Tamsic
