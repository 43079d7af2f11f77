/*
 * Checks pictures in memory and the decoding of texture data. Pixels go through PNG and back, are
 * shrunk and blurred, and are compared with values worked out by hand. For the compressed formats,
 * two helpers turn readable numbers into the bytes of a block, which DecodeTexture unpacks; single
 * pixels then show whether the right mode, colour and weight were taken.
 */
#include <algorithm>
#include <stdexcept>
#include <thread>

#include <gmock/gmock.h>

#include "engine/pictures/texture_formats.h"
#include "support/print_pixel.h"

namespace OrvikGames::Tamsic {
namespace {

using enum TextureFormat;
using testing::ElementsAre;

// Writes the highest byte first, so a block can be given as one number that reads from left to
// right.
std::string BigEndian(std::uint64_t word) {
  std::string bytes;
  for (int shift = 56; shift >= 0; shift -= 8) bytes += static_cast<char>(word >> shift);
  return bytes;
}

// Reversing the bytes puts the lowest first: four bytes of choices, then the first colour, then
// the second. Both colours must fit in 16 bits, or the first would spill into the second.
std::string PvrtcBlock(std::uint64_t first, std::uint64_t second, std::uint32_t choices) {
  const std::string bytes = BigEndian(second << 48 | first << 32 | choices);
  return {bytes.rbegin(), bytes.rend()};
}

TEST(Pixels, SurviveAPngOnAnyThread) {
  Pixels pixels(3, 2);
  pixels.At(2, 0) = Pixel::Of(1, 2, 3, 4);
  pixels.At(0, 1) = Pixel::Of(250, 128, 0);
  const auto round_trip = [&] { EXPECT_EQ(DecodePng(EncodePng(pixels)).values, pixels.values); };
  // Both threads join at the end of the scope, before the picture and the lambda they use are
  // gone.
  const std::jthread first(round_trip), second(round_trip);
}

TEST(Pixels, RefuseADamagedPng) {
  const std::string png = EncodePng(Pixels(40, 40));
  std::string huge = png;
  // Bytes 16 to 19 of a PNG hold the width, highest first. The 40 becomes 0x7F0028, over eight
  // million pixels.
  huge[17] = 0x7F;
  for (const std::string& bytes : {std::string(), png.substr(0, 20), png.substr(0, 45), huge, "x" + png}) {
    EXPECT_THROW(DecodePng(bytes), std::invalid_argument);
  }
}

TEST(Pixels, ShrinkByAreaWithoutTheColourOfWhatIsTransparent) {
  Pixels pixels(3, 1);
  pixels.values = {Pixel::Of(90, 0, 0), Pixel::Of(0, 90, 0), Pixel::Of(0, 0, 255, 0)};
  // A new pixel covers one and a half old ones. The first is (90 · 1 + 0 · 0.5) / 1.5 = 60 red and
  // 30 green. The second is one third opaque, so alpha is 85, and its green stays 90 because the
  // transparent blue has no weight.
  EXPECT_THAT(pixels.Shrunk(2, 1).values, ElementsAre(Pixel::Of(60, 30, 0), Pixel::Of(0, 90, 0, 85)));
}

TEST(Pixels, BlurOverTheirNeighboursAndKeepTheirLight) {
  Pixels dot(7, 7);
  std::ranges::fill(dot.values, Pixel::Of(0, 0, 0));
  dot.At(3, 3) = Pixel::Of(255, 0, 0);
  const Pixels blurred = dot.Blurred();
  // The numbers fit weights of 1, 4, 6, 4 and 1 sixteenths along both axes: 255 · 36 / 256 is
  // about 36 in the middle, 255 · 6 / 256 about 6 two pixels away, and nothing at three.
  EXPECT_EQ(blurred.At(3, 3), Pixel::Of(36, 0, 0));
  EXPECT_EQ(blurred.At(4, 3), blurred.At(3, 2));
  EXPECT_EQ(blurred.At(1, 3), Pixel::Of(6, 0, 0));
  EXPECT_EQ(blurred.At(0, 3), Pixel::Of(0, 0, 0));
  std::ranges::fill(dot.values, Pixel::Of(10, 20, 30));
  // An even picture stays as it is, so the weights must add up to one at the edges too.
  EXPECT_EQ(dot.Blurred().values, dot.values);
}

TEST(Textures, ChainsHalveDownToOnePixelAndAreCheckedAgainstTheirData) {
  // Levels of 4, 2 and 1 pixels at three bytes each: 12 + 6 + 3 = 21 bytes.
  const std::string_view data = "aaabbbcccdddeeefff\1\2\3";
  const auto levels = DecodeTexture(Rgb8, 4, 1, 3, data);
  ASSERT_EQ(levels.size(), 3u);
  EXPECT_THAT(levels[2].values, ElementsAre(Pixel::Of(1, 2, 3)));

  struct Case {
    TextureFormat format;
    int width, height, levels;
    std::size_t length;
  };
  // Lengths of 20, 31 and 15 are one byte short of what is needed, while 99 is ample, so there the
  // shape or the number of levels is at fault. With 1 << 30 by 4 the number of pixels is 2^32,
  // which would wrap to zero in 32 bits.
  const Case refused[] = {{Rgb8, 4, 1, 3, 20},     {Rgb8, 4, 1, 4, 99},       {Rgba8, 0, 4, 1, 99},
                          {Rgba8, 1, 1, 0, 99},    {Rgba8, 1 << 30, 4, 1, 9}, {Etc2Rgb, 5, 5, 1, 31},
                          {Etc2Rgba, 4, 4, 1, 15}, {PvrtcRgb4, 12, 8, 1, 99}, {PvrtcRgb2, 1, 1, 1, 31}};
  for (const auto& [format, width, height, count, length] : refused) {
    EXPECT_THROW(DecodeTexture(format, width, height, count, std::string(length, 'a')), std::invalid_argument)
        << length;
  }
}

TEST(Textures, Etc2InEachMode) {
  struct Case {
    const char* mode;
    TextureFormat format;
    std::uint64_t word;
    int x, y;
    Pixel expected;
  };
  // In the lower half of each word, the pixels down the first column choose 0, 1, 2 and 3.
  const Case cases[] = {
      {"individual, left", Etc2Rgb, 0x12'34'56'1C'000C'000A, 0, 3, Pixel::Of(9, 43, 77)},
      {"individual, right", Etc2Rgb, 0x12'34'56'1C'000C'000A, 2, 0, Pixel::Of(81, 115, 149)},
      {"differential, upper", Etc2Rgb, 0x83'87'80'03'000C'000A, 0, 1, Pixel::Of(140, 140, 140)},
      {"differential, lower", Etc2Rgb, 0x83'87'80'03'000C'000A, 0, 2, Pixel::Of(154, 121, 130)},
      {"one and three", Etc2Rgb, 0xFB'12'34'5F'000C'000A, 0, 0, Pixel::Of(255, 17, 34)},
      {"one and three", Etc2Rgb, 0xFB'12'34'5F'000C'000A, 0, 3, Pixel::Of(0, 4, 21)},
      {"two and two", Etc2Rgb, 0x40'04'10'02'000C'000A, 0, 0, Pixel::Of(142, 6, 6)},
      {"two and two", Etc2Rgb, 0x40'04'10'02'000C'000A, 0, 3, Pixel::Of(28, 0, 0)},
      {"plane", Etc2Rgb, 0x00'00'04'7F'0000'003F, 2, 1, Pixel::Of(128, 0, 64)},
      {"hole", Etc2RgbA1, 0x80'80'80'00'000C'000A, 0, 2, Pixel()},
      {"beside a hole", Etc2RgbA1, 0x80'80'80'00'000C'000A, 0, 0, Pixel::Of(132, 132, 132)},
  };
  for (const auto& [mode, format, word, x, y, expected] : cases) {
    // With a width of three, the decoder must also cut off the last column of the block. As an
    // example, the left half in individual mode has the base 17, 51, 85, and choice 3 takes 8
    // away: 9, 43, 77.
    EXPECT_EQ(DecodeTexture(format, 3, 4, 1, BigEndian(word))[0].At(x, y), expected) << mode;
  }
  const Pixels faded = DecodeTexture(Etc2Rgba, 4, 4, 1, BigEndian(0x80'20'7C00'0000'0000) + BigEndian(0))[0];
  // The base is 128 and the multiplier 2; the first two pixels choose the steps -15 and +14.
  EXPECT_EQ(faded.At(0, 0).alpha, 128 - 2 * 15);
  EXPECT_EQ(faded.At(0, 1).alpha, 128 + 2 * 14);
}

TEST(Textures, PvrtcBlendsItsTwoColoursForEachPixel) {
  // The lowest bit of the first colour picks the mode, so red leaves it clear for the cases to
  // set.
  constexpr std::uint64_t red = 0xFC00, blue = 0x801F, other_mode = 1;
  struct Case {
    TextureFormat format;
    std::uint64_t mode;
    std::uint32_t choices;
    int x;
    Pixel expected;
  };
  // The lowest bits belong to the leftmost pixel. Choice 1 takes three eighths of blue: 255 · 5 /
  // 8 = 159 red and 95 blue.
  const Case cases[] = {
      {PvrtcRgba4, 0, 0b11'10'01'00, 0, Pixel::Of(255, 0, 0)},
      {PvrtcRgba4, 0, 0b11'10'01'00, 1, Pixel::Of(159, 0, 95)},
      {PvrtcRgba4, 0, 0b11'10'01'00, 3, Pixel::Of(0, 0, 255)},
      {PvrtcRgba4, other_mode, 0b11'10'01'00, 2, Pixel::Of(127, 0, 127, 0)},
      {PvrtcRgb4, other_mode, 0b11'10'01'00, 2, Pixel::Of(127, 0, 127)},
      {PvrtcRgba2, 0, 0b0010'0000, 5, Pixel::Of(0, 0, 255)},
      {PvrtcRgba2, other_mode, 0b11'00'00, 3, Pixel::Of(191, 0, 63)},   // one of four neighbours is blue
      {PvrtcRgba2, other_mode, 0b11'00'01, 3, Pixel::Of(127, 0, 127)},  // one of the two beside it
  };
  for (const auto& [format, mode, choices, x, expected] : cases) {
    // Four equal blocks keep both colours even over the whole picture, so only the choices make a
    // difference.
    const std::string block = PvrtcBlock(red | mode, blue, choices);
    EXPECT_EQ(DecodeTexture(format, 8, 8, 1, block + block + block + block)[0].At(x, 0), expected) << x;
  }
}

TEST(Textures, PvrtcBlocksLieAlongAZCurveAndMeltIntoEachOther) {
  const std::string black = PvrtcBlock(0x8000, 0, 0), white = PvrtcBlock(0xFFFE, 0, 0);
  const Pixels pixels = DecodeTexture(PvrtcRgb4, 8, 8, 1, black + white + black + black)[0];
  // The second block in the data lies below the first, not beside it.
  EXPECT_EQ(pixels.At(2, 6), Pixel::Of(255, 255, 255));
  EXPECT_EQ(pixels.At(6, 2), Pixel::Of(0, 0, 0));
  EXPECT_EQ(pixels.At(2, 0), Pixel::Of(127, 127, 127));  // across the edge
}

}  // namespace
}  // namespace OrvikGames::Tamsic
