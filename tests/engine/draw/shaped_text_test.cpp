/*
 * Checks how a string becomes placed glyphs: where lines break, how type shrinks into its room,
 * how letters kern, how lines align and which font a letter comes from. Expected places are mostly
 * taken from a second text that carries its breaks as newlines and is set without a limit, so the
 * font's own measures need not be known here. The fixture's helper sets text at size 40; the
 * shrinking test builds its own style and room.
 */
#include "engine/draw/shaped_text.h"

#include "engine/content/assets.h"
#include "engine/ui/font.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

class ShapedTextTest : public StageTest {
 protected:
  // Without a width the room is endless, so that lines break only at newlines. Alignment runs from
  // 0 for left to 1 for right.
  TextBlock Set(std::string_view text, std::optional<float> width = {}, float alignment = 0) {
    return ShapedText(*font_->typeface, {std::string(text)})
        .Set({.size = 40, .alignment = alignment}, {width.value_or(no_limit), no_limit});
  }

  static constexpr float no_limit = std::numeric_limits<float>::infinity();
  const Shared<const Font> font_ = Get<Assets>().Get<Font>("fonts/body");
};

TEST_F(ShapedTextTest, BreaksWhereAReaderWould) {
  struct Case {
    const char *text, *room, *with_breaks;
  };
  // The width of the second string is the room for the first. A full stop may not start a Japanese
  // line, so 文 goes down with it although it would fit. With no room at all, a line still takes
  // one letter.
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
  // Equal lists also need equal counts, so spaces swallowed at a break must leave no glyph behind.
  const auto pens = [](const TextBlock& block) {
    std::vector<std::pair<float, float>> all;
    for (const auto& glyph : block.glyphs) all.emplace_back(glyph.pen.x, glyph.pen.y);
    return all;
  };
  for (const auto& [text, room, with_breaks] : cases) {
    EXPECT_EQ(pens(Set(text, Set(room).size.x)), pens(Set(with_breaks))) << text;
  }
  EXPECT_EQ(Set("a\n\nb").line_count, 3);
  EXPECT_EQ(Set("").size, Vec2());
}

TEST_F(ShapedTextTest, ShrinksIntoItsRoomAndThenEndsInDots) {
  const auto pens = [](const TextBlock& block) {
    std::vector<Vec2> all;
    for (const auto& glyph : block.glyphs) all.push_back(glyph.pen);
    return all;
  };
  struct Case {
    const char *text, *widest;  // the room, given by what just fits there at a size of 20
    int lines;
    bool wraps;
    const char* shown;
    bool fits = false;
  };
  // The six m's do not count as fitting though all are shown, because a word had to be broken.
  // Three lines of height do not help a text that may not wrap.
  const Case cases[] = {
      {"one two three", "one two three", 1, false, "one two three", true},
      {"one two three", "one two t…", 1, false, "one two t…"},
      {"one two three", "one …", 1, false, "one…"},
      {"one two three", "one …", 3, false, "one…"},
      {"one two three", "one two", 2, true, "one two\nthree", true},
      {"one two three four", "three…", 2, true, "one\ntwo…"},
      {"one two three four", "one two", 3, true, "one two\nthree\nfour", true},
      {"one\ntwo\nthree", "three…", 2, true, "one\ntwo…"},
      {"mmmmmm", "mmm", 2, true, "mmm\nmmm"},
      {"mmm", "", 1, false, "…"},
  };
  for (const auto& [text, widest, lines, wraps, shown, fits] : cases) {
    // Set measures at size 40, so half its width is the room at the least size, 20.
    const TextStyle style = {.size = 60, .least_size = 20, .wraps = wraps};
    const Vec2 room = {Set(widest).size.x / 2, 24.f * static_cast<float>(lines)};
    const TextBlock block = ShapedText(*font_->typeface, {text}).Set(style, room);
    const TextBlock expected = ShapedText(*font_->typeface, {shown}).Set({.size = 20}, {no_limit, no_limit});
    EXPECT_EQ(block.type_size, 20) << text << " in " << widest;
    EXPECT_EQ(block.fits, fits) << text << " in " << widest;
    EXPECT_THAT(pens(block), testing::Pointwise(testing::Eq(), pens(expected))) << text << " in " << widest;
  }
}

TEST_F(ShapedTextTest, KernsAndAlignsItsLines) {
  EXPECT_LT(Set("AV").size.x, Set("A").size.x + Set("V").size.x - 1);
  const TextBlock block = Set("i\nmmm", {}, 1);
  // The short line ends where the block ends, while the longest one starts at 0.
  EXPECT_NEAR(block.glyphs[0].pen.x + Set("i").size.x, block.size.x, 0.01);
  EXPECT_NEAR(block.glyphs[1].pen.x, 0, 0.01);
}

TEST_F(ShapedTextTest, LeavesNoWordAloneBelowACentredLine) {
  const float room = Set("one two three four").size.x;
  // Left-aligned lines are filled greedily, leaving "five" alone. Centred ones are evened out to
  // "one two three" above "four five".
  EXPECT_NEAR(Set("one two three four five", room, 0).size.x, room, 1);
  const TextBlock balanced = Set("one two three four five", room, 0.5f);
  EXPECT_EQ(balanced.line_count, 2);
  EXPECT_NEAR(balanced.size.x, Set("one two three").size.x, 1);
}

TEST_F(ShapedTextTest, TakesMissingLettersFromOtherFontsAndSurvivesBrokenText) {
  const TextBlock block = Set("aЖ語\uF011");
  // Index 0 is a font's glyph for a missing letter.
  for (const auto& glyph : block.glyphs) EXPECT_NE(glyph.index, 0u);
  EXPECT_NE(block.glyphs[0].file, block.glyphs[2].file);
  // A width of 1 puts each character on its own line, so three lines mean that each broken byte
  // counts as one character.
  EXPECT_EQ(Set("a\xFF\xE3", 1).line_count, 3);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
