/*
 * Checks line breaks, kerning, alignment and font fallback for text set in one call, where the
 * style itself carries the optional width. Wrapped text must put its pens exactly where the same
 * text with written newlines has them.
 */
#include "engine/draw/text_block.h"

#include "engine/content/assets.h"
#include "engine/ui/font.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

class TextBlockTest : public StageTest {
 protected:
  // An empty width means no wrapping, which is how the expected texts and the rooms are measured.
  TextBlock Set(std::string_view text, std::optional<float> width = {}, float alignment = 0) {
    return TextBlock::Of(*font_->typeface, text, {.size = 40, .alignment = alignment, .width = width});
  }

  const Shared<const Font> font_ = Get<Assets>().Get<Font>("fonts/body");
};

TEST_F(TextBlockTest, BreaksWhereAReaderWould) {
  struct Case {
    const char *text, *room, *with_breaks;
  };
  // The minus of -500 stays with its number, whereas the hyphen of well-known stays on the upper
  // line. A carriage return with its newline is one break, so the last case has one empty line,
  // not two.
  const Case cases[] = {
      {"one two three", "one two", "one two\nthree"},
      {"one two three", "one two th", "one two\nthree"},
      {"two      one", "two ", "two\none"},
      {"well-known", "well-kno", "well-\nknown"},
      {"go -500", "go -5", "go\n-500"},
      {"mmmmmmm", "mmm", "mmm\nmmm\nm"},
      {"mm", "", "m\nm"},
      {"日本語の文。章", "日本語の文", "日本語の\n文。章"},
      {"a\r\n\nb", "mmm", "a\n\nb"},
  };
  const auto pens = [](const TextBlock& block) {
    std::vector<std::pair<float, float>> all;
    for (const auto& glyph : block.glyphs) all.emplace_back(glyph.pen.x, glyph.pen.y);
    return all;
  };
  for (const auto& [text, room, with_breaks] : cases) {
    EXPECT_EQ(pens(Set(text, Set(room).size.x)), pens(Set(with_breaks))) << text;
  }
  // The empty line in the middle counts too.
  EXPECT_EQ(Set("a\n\nb").line_count, 3);
  EXPECT_EQ(Set("").size, Vec2());
}

TEST_F(TextBlockTest, KernsAndAlignsItsLines) {
  EXPECT_LT(Set("AV").size.x, Set("A").size.x + Set("V").size.x - 1);
  const TextBlock block = Set("i\nmmm", {}, 1);
  EXPECT_NEAR(block.glyphs[0].pen.x + Set("i").size.x, block.size.x, 0.01);
  // Glyph 1 is the first m, as the newline has no glyph.
  EXPECT_NEAR(block.glyphs[1].pen.x, 0, 0.01);
}

TEST_F(TextBlockTest, TakesMissingLettersFromOtherFontsAndSurvivesBrokenText) {
  const TextBlock block = Set("aЖ語\uF011");
  for (const auto& glyph : block.glyphs) EXPECT_NE(glyph.index, 0u);
  EXPECT_NE(block.glyphs[0].file, block.glyphs[2].file);
  // The second byte opens a sequence that the text's end cuts off; it still takes a line of its
  // own.
  EXPECT_EQ(Set("a\xFF\xE3", 1).line_count, 3);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
