#include <algorithm>
#include <array>

#include "codecs.h"

// PVRTC keeps two coarse pictures, with one colour for each block of 4 x 4 pixels (8 x 4 at two bits a pixel). Both are
// enlarged smoothly, and each pixel says in eighths how far it lies from the first towards the second. The picture
// wraps round at its edges.

namespace OrvikGames::Tamsic {
namespace {

constexpr int block_height = 4;

// Red, green and blue of five bits, and alpha of four.
using Coarse = std::array<int, 4>;

// The first colour of a block has given its last bit to the mode.
Coarse ReadColour(int bits, bool is_first) {
  if (Bits(bits, 15, 15)) {
    return {Bits(bits, 14, 10), Bits(bits, 9, 5), is_first ? Widen(Bits(bits, 4, 1), 4, 5) : Bits(bits, 4, 0), 15};
  }
  return {Widen(Bits(bits, 11, 8), 4, 5), Widen(Bits(bits, 7, 4), 4, 5),
          is_first ? Widen(Bits(bits, 3, 1), 3, 5) : Widen(Bits(bits, 3, 0), 4, 5), Bits(bits, 14, 12) << 1};
}

class PvrtcPicture {
 public:
  PvrtcPicture(bool has_two_bits, int width, int height)
      : has_two_bits_(has_two_bits),
        block_width_(has_two_bits ? 8 : 4),
        columns_(std::max(width / block_width_, 2)),
        rows_(std::max(height / block_height, 2)) {}

  std::size_t ByteCount() const { return static_cast<std::size_t>(columns_) * rows_ * 8; }

  void Read(const std::uint8_t* data) {
    for (int row = 0; row < rows_; ++row) {
      for (int column = 0; column < columns_; ++column) {
        std::uint64_t word = 0;
        for (int i = 7; i >= 0; --i) word = word << 8 | data[PlaceOf(column, row) * 8 + i];
        blocks_.push_back({{ReadColour(Bits(word, 47, 32), true), ReadColour(Bits(word, 63, 48), false)},
                           static_cast<std::uint32_t>(word),
                           Bits(word, 32, 32) != 0});
      }
    }
  }

  Pixel At(int x, int y) const {
    const int eighths = has_two_bits_ ? EighthsOfTwoBits(x, y) : EighthsOfFourBits(x, y);
    const int weight = eighths == hole ? 4 : eighths;
    const Coarse first = Enlarged(0, x, y), second = Enlarged(1, x, y);
    const auto blend = [&](int channel) { return (first[channel] * (8 - weight) + second[channel] * weight) / 8; };
    return Pixel::Of(blend(0), blend(1), blend(2), eighths == hole ? 0 : blend(3));
  }

 private:
  struct Block {
    std::array<Coarse, 2> colours;
    std::uint32_t choices;
    bool has_other_mode;
  };

  static constexpr int hole = -1;
  static constexpr int usual_eighths[4] = {0, 3, 5, 8};
  static constexpr int eighths_with_hole[4] = {0, 4, hole, 8};

  // Blocks lie along a Z curve, as far as the shorter side goes.
  std::size_t PlaceOf(int column, int row) const {
    std::size_t place = 0;
    int bit = 0;
    for (; 1 << bit < std::min(columns_, rows_); ++bit) {
      place |= static_cast<std::size_t>((row >> bit & 1) | (column >> bit & 1) << 1) << 2 * bit;
    }
    return place | static_cast<std::size_t>((column | row) >> bit) << 2 * bit;
  }

  const Block& BlockAt(int x, int y) const {
    const int column = (x + columns_ * block_width_) / block_width_ % columns_;
    return blocks_[(y + rows_ * block_height) / block_height % rows_ * columns_ + column];
  }

  // With eight bits for each channel. The colour of a block belongs to its middle.
  Coarse Enlarged(int which, int x, int y) const {
    x -= block_width_ / 2;
    y -= block_height / 2;
    const int right = x & (block_width_ - 1), down = y & (block_height - 1);
    Coarse sum = {};
    for (int corner = 0; corner < 4; ++corner) {
      const int dx = corner % 2, dy = corner / 2;
      const int weight = (dx ? right : block_width_ - right) * (dy ? down : block_height - down);
      const Coarse& colour = BlockAt(x + dx * block_width_, y + dy * block_height).colours[which];
      for (int channel = 0; channel < 4; ++channel) sum[channel] += colour[channel] * weight;
    }
    const int shift = has_two_bits_ ? 1 : 0;
    for (int channel = 0; channel < 3; ++channel)
      sum[channel] = (sum[channel] >> (1 + shift)) + (sum[channel] >> (6 + shift));
    sum[3] = (sum[3] >> shift) + (sum[3] >> (4 + shift));
    return sum;
  }

  int EighthsOfFourBits(int x, int y) const {
    const Block& block = BlockAt(x, y);
    const std::uint32_t choice = block.choices >> 2 * (y % 4 * 4 + x % 4) & 3;
    return block.has_other_mode ? eighths_with_hole[choice] : usual_eighths[choice];
  }

  // One bit for each pixel; in the other mode two bits for every second one, and the rest from their neighbours.
  int EighthsOfTwoBits(int x, int y) const {
    const Block& block = BlockAt(x, y);
    if (!block.has_other_mode || (x ^ y) % 2 == 0) return StoredEighths(x, y);
    const int across = StoredEighths(x - 1, y) + StoredEighths(x + 1, y);
    const int along = StoredEighths(x, y - 1) + StoredEighths(x, y + 1);
    if (!Bits(block.choices, 0, 0)) return (across + along + 2) / 4;
    return ((Bits(block.choices, 20, 20) ? along : across) + 1) / 2;
  }

  int StoredEighths(int x, int y) const {
    const Block& block = BlockAt(x, y);
    const int pixel = (y & 3) * 8 + (x & 7);
    if (!block.has_other_mode) return Bits(block.choices, pixel, pixel) * 8;
    const int low = pixel & ~1;
    // Those that lend a bit to say which neighbours count have only their upper one.
    const bool lends_bit = low == 0 || (low == 20 && Bits(block.choices, 0, 0));
    return lends_bit ? Bits(block.choices, low + 1, low + 1) * 8 : usual_eighths[Bits(block.choices, low + 1, low)];
  }

  const bool has_two_bits_;
  const int block_width_, columns_, rows_;
  std::vector<Block> blocks_;
};

}  // namespace

std::size_t PvrtcByteCount(bool has_two_bits, int width, int height) {
  return PvrtcPicture(has_two_bits, width, height).ByteCount();
}

void DecodePvrtc(bool has_two_bits, bool has_alpha, const std::uint8_t* data, Pixels& pixels) {
  PvrtcPicture picture(has_two_bits, pixels.width, pixels.height);
  picture.Read(data);
  for (int y = 0; y < pixels.height; ++y) {
    for (int x = 0; x < pixels.width; ++x) {
      Pixel& pixel = pixels.At(x, y) = picture.At(x, y);
      if (!has_alpha) pixel.alpha = 255;
    }
  }
}

}  // namespace OrvikGames::Tamsic
