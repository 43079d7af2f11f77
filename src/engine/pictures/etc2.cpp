#include <array>

#include "codecs.h"

// ETC2 keeps each square of 4 x 4 pixels in a word of 64 bits: a few colours in the upper half, and two bits for each
// pixel in the lower one. Alpha, where it has more than one bit, is a second word in front of it.

namespace OrvikGames::Tamsic {
namespace {

// Column by column, as the words have them.
using Block = std::array<Pixel, 16>;

struct Rgb {
  int red, green, blue;

  Rgb Widened(int bits) const { return {Widen(red, bits), Widen(green, bits), Widen(blue, bits)}; }
  Pixel Brighter(int by) const { return Pixel::Of(red + by, green + by, blue + by); }
};

constexpr int brightness_steps[8][2] = {{2, 8}, {5, 17}, {9, 29}, {13, 42}, {18, 60}, {24, 80}, {33, 106}, {47, 183}};
constexpr int distances[8] = {3, 6, 11, 16, 23, 32, 41, 64};
// The lower four of each row; the upper four are each one less than their opposite.
constexpr int alpha_steps[16][4] = {{3, 6, 9, 15}, {3, 7, 10, 13}, {2, 5, 8, 13}, {2, 4, 6, 13},
                                    {3, 6, 8, 12}, {3, 7, 9, 11},  {4, 7, 8, 11}, {3, 5, 8, 11},
                                    {2, 6, 8, 10}, {2, 5, 8, 10},  {2, 4, 8, 10}, {2, 5, 7, 10},
                                    {3, 4, 7, 10}, {1, 2, 3, 10},  {4, 6, 8, 9},  {3, 5, 7, 9}};

class ColourWord {
 public:
  // With one bit of alpha, the flag that otherwise chooses the mode says whether the block is opaque.
  ColourWord(std::uint64_t word, bool has_alpha_bit)
      : word_(word), is_differential_(has_alpha_bit || At(33, 33)), has_holes_(has_alpha_bit && !At(33, 33)) {}

  Block Decode() const {
    if (!is_differential_) {
      return Halves(Rgb{At(63, 60), At(55, 52), At(47, 44)}.Widened(4),
                    Rgb{At(59, 56), At(51, 48), At(43, 40)}.Widened(4));
    }
    const auto moved = [&](int high) { return At(high, high - 4) + (At(high - 5, high - 7) ^ 4) - 4; };
    const Rgb second = {moved(63), moved(55), moved(47)};
    // A difference that leaves the range marks one of the three other modes.
    const auto overflows = [](int value) { return value < 0 || value > 31; };
    if (overflows(second.red)) return OneAndThree();
    if (overflows(second.green)) return TwoAndTwo();
    if (overflows(second.blue)) return Plane();
    return Halves(Rgb{At(63, 59), At(55, 51), At(47, 43)}.Widened(5), second.Widened(5));
  }

 private:
  using Palette = std::array<Pixel, 4>;

  int At(int high, int low) const { return Bits(word_, high, low); }

  Block Paint(const Palette& first_half, const Palette& second_half) const {
    const bool halves_are_rows = At(32, 32);
    Block block;
    for (int i = 0; i < 16; ++i) {
      const int choice = At(16 + i, 16 + i) << 1 | At(i, i);
      const bool is_second = (halves_are_rows ? i % 4 : i / 4) >= 2;
      block[i] = has_holes_ && choice == 2 ? Pixel() : (is_second ? second_half : first_half)[choice];
    }
    return block;
  }

  Block Halves(Rgb first, Rgb second) const {
    const auto shades = [&](Rgb base, int table) {
      const int small = has_holes_ ? 0 : brightness_steps[table][0], large = brightness_steps[table][1];
      return Palette{base.Brighter(small), base.Brighter(large), base.Brighter(-small), base.Brighter(-large)};
    };
    return Paint(shades(first, At(39, 37)), shades(second, At(36, 34)));
  }

  Block OneAndThree() const {
    const Rgb one = Rgb{At(60, 59) << 2 | At(57, 56), At(55, 52), At(51, 48)}.Widened(4);
    const Rgb three = Rgb{At(47, 44), At(43, 40), At(39, 36)}.Widened(4);
    const int distance = distances[At(35, 34) << 1 | At(32, 32)];
    const Palette palette = {one.Brighter(0), three.Brighter(distance), three.Brighter(0), three.Brighter(-distance)};
    return Paint(palette, palette);
  }

  Block TwoAndTwo() const {
    const Rgb a = Rgb{At(62, 59), At(58, 56) << 1 | At(52, 52), At(51, 51) << 3 | At(49, 47)}.Widened(4);
    const Rgb b = Rgb{At(46, 43), At(42, 39), At(38, 35)}.Widened(4);
    // The order of the two colours is one more bit.
    const bool is_descending = std::array{a.red, a.green, a.blue} >= std::array{b.red, b.green, b.blue};
    const int distance = distances[At(34, 34) << 2 | At(32, 32) << 1 | is_descending];
    const Palette palette = {a.Brighter(distance), a.Brighter(-distance), b.Brighter(distance), b.Brighter(-distance)};
    return Paint(palette, palette);
  }

  Block Plane() const {
    const auto colour = [](int red, int green, int blue) {
      return Rgb{Widen(red, 6), Widen(green, 7), Widen(blue, 6)};
    };
    const Rgb origin = colour(At(62, 57), At(56, 56) << 6 | At(54, 49), At(48, 48) << 5 | At(44, 43) << 3 | At(41, 39));
    const Rgb right = colour(At(38, 34) << 1 | At(32, 32), At(31, 25), At(24, 19));
    const Rgb below = colour(At(18, 13), At(12, 6), At(5, 0));
    Block block;
    for (int i = 0; i < 16; ++i) {
      const auto blend = [&](int Rgb::*c) {
        return (i / 4 * (right.*c - origin.*c) + i % 4 * (below.*c - origin.*c) + 4 * origin.*c + 2) >> 2;
      };
      block[i] = Pixel::Of(blend(&Rgb::red), blend(&Rgb::green), blend(&Rgb::blue));
    }
    return block;
  }

  const std::uint64_t word_;
  const bool is_differential_, has_holes_;
};

void DecodeAlpha(std::uint64_t word, Block& block) {
  const auto& steps = alpha_steps[Bits(word, 51, 48)];
  for (int i = 0; i < 16; ++i) {
    const int choice = Bits(word, 47 - 3 * i, 45 - 3 * i);
    const int step = choice < 4 ? -steps[choice] : steps[choice - 4] - 1;
    block[i].alpha = Pixel::Of(0, 0, 0, Bits(word, 63, 56) + step * Bits(word, 55, 52)).alpha;
  }
}

std::uint64_t TakeWord(const std::uint8_t*& data) {
  std::uint64_t word = 0;
  for (int i = 0; i < 8; ++i) word = word << 8 | *data++;
  return word;
}

}  // namespace

void DecodeEtc2(TextureFormat format, const std::uint8_t* data, Pixels& pixels) {
  const bool has_alpha_word = format == TextureFormat::Etc2Rgba;
  for (int top = 0; top < pixels.height; top += 4) {
    for (int left = 0; left < pixels.width; left += 4) {
      const std::uint64_t alpha = has_alpha_word ? TakeWord(data) : 0;
      Block block = ColourWord(TakeWord(data), format == TextureFormat::Etc2RgbA1).Decode();
      if (has_alpha_word) DecodeAlpha(alpha, block);
      for (int i = 0; i < 16; ++i) {
        const int x = left + i / 4, y = top + i % 4;
        if (x < pixels.width && y < pixels.height) pixels.At(x, y) = block[i];
      }
    }
  }
}

}  // namespace OrvikGames::Tamsic
