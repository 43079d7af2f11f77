/*
 * Turns text into glyphs with HarfBuzz, taking each letter from the first font file that has it.
 * Shape() splits the text into runs of letters with the same file, and ShapeRun() appends the
 * glyphs of each run in turn. The first file is opened at once and must work; the others are
 * opened when a letter is first looked for in them.
 */
#include "engine/draw/typeface.h"

#include <stdexcept>

#include "engine/log/log.h"

#include "font_file.h"

namespace OrvikGames::Tamsic {
namespace {

using Buffer = std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)>;

Buffer LettersOf(std::string_view text, std::size_t begin, std::size_t end) {
  Buffer buffer(hb_buffer_create(), &hb_buffer_destroy);
  // The buffer gets the whole text and a range in it, so clusters count bytes from the start of
  // the text, whichever run they are in.
  hb_buffer_add_utf8(buffer.get(), text.data(), static_cast<int>(text.size()), static_cast<unsigned>(begin),
                     static_cast<int>(end - begin));
  return buffer;
}

void ShapeRun(const FontFile& file, std::string_view text, std::size_t begin, std::size_t end,
              std::vector<Glyph>& glyphs) {
  const Buffer buffer = LettersOf(text, begin, end);
  // Set before the guess, which fills in just what is still unset, such as the script.
  hb_buffer_set_direction(buffer.get(), HB_DIRECTION_LTR);
  hb_buffer_guess_segment_properties(buffer.get());
  // Joined letters would stay together where the others are spaced out.
  constexpr hb_feature_t no_ligatures = {HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};
  // From here on, `codepoint` holds the index of a glyph in the font and no longer a letter.
  hb_shape(file.Shaper(), buffer.get(), &no_ligatures, 1);
  unsigned count = 0;
  const hb_glyph_info_t* const shaped = hb_buffer_get_glyph_infos(buffer.get(), &count);
  const hb_glyph_position_t* const places = hb_buffer_get_glyph_positions(buffer.get(), &count);
  for (unsigned i = 0; i < count; ++i) {
    glyphs.push_back({&file,
                      shaped[i].codepoint,
                      shaped[i].cluster,
                      file.Share(places[i].x_advance),
                      {file.Share(places[i].x_offset), file.Share(places[i].y_offset)}});
  }
}

}  // namespace

Typeface::Typeface(std::vector<std::string> paths) : paths_(std::move(paths)) {
  if (paths_.empty()) throw std::invalid_argument("A font needs a file.");
  files_.push_back(FontFile::Open(paths_.front()));
  if (!files_.front()) throw std::invalid_argument(Format("The font file '{0}' cannot be used.", paths_.front()));
}

Typeface::~Typeface() = default;

float Typeface::Ascent() const {
  return files_.front()->Ascent();
}

float Typeface::Descent() const {
  return files_.front()->Descent();
}

const FontFile& Typeface::FileFor(char32_t letter) const {
  for (std::size_t i = 0; i < paths_.size(); ++i) {
    // A file that fails keeps its empty place, so that files_ stays in step with paths_ and the
    // warning comes once.
    if (i == files_.size() && !files_.emplace_back(FontFile::Open(paths_[i]))) {
      Log::WarningFormat("The font file '{0}' cannot be used.", paths_[i]);
    }
    if (files_[i] && files_[i]->Has(letter)) return *files_[i];
  }
  // No file has the letter, so the first one shows its sign for missing glyphs.
  return *files_.front();
}

std::vector<Glyph> Typeface::Shape(std::string_view text) const {
  std::vector<Glyph> glyphs;
  if (text.empty()) return glyphs;
  // This buffer is never shaped; it merely decodes the UTF-8 into letters and their offsets.
  const Buffer buffer = LettersOf(text, 0, text.size());
  unsigned count = 0;
  const hb_glyph_info_t* const letters = hb_buffer_get_glyph_infos(buffer.get(), &count);
  for (unsigned first = 0, next = 0; first < count; first = next) {
    const FontFile& file = FileFor(letters[first].codepoint);
    while (++next < count && &FileFor(letters[next].codepoint) == &file) {
    }
    // If the second file is needed for the middle of "ab語c", the runs are the bytes 0 to 2, 2 to 5
    // and 5 to 6.
    ShapeRun(file, text, letters[first].cluster, next < count ? letters[next].cluster : text.size(), glyphs);
  }
  return glyphs;
}

}  // namespace OrvikGames::Tamsic
