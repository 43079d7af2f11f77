#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Pictures in memory. All of this may run on any thread.

namespace OrvikGames::Tamsic {

// The colour is not multiplied by the alpha. In memory it is 0xAARRGGBB, which is what screens take fastest.
struct Pixel {
  std::uint8_t blue = 0, green = 0, red = 0, alpha = 0;

  bool operator==(const Pixel&) const = default;
  static constexpr Pixel Of(int red, int green, int blue, int alpha = 255) {
    return {Clamp(blue), Clamp(green), Clamp(red), Clamp(alpha)};
  }

 private:
  static constexpr std::uint8_t Clamp(int value) { return value < 0 ? 0 : value > 255 ? 255 : value; }
};

// Row by row, from the top.
struct Pixels {
  // Leaves pixels as they are that nobody gives a value. To clear those of a large picture takes as long as to draw it.
  template <class T>
  struct Allocator : std::allocator<T> {
    void construct(T*) {}
    void construct(T* pixel, const T& value) { *pixel = value; }
  };

  // Of either side. It bounds what a damaged file can make us allocate.
  static constexpr int greatest_size = 8192;

  Pixels() = default;
  // Transparent. Throws std::invalid_argument unless both sides are from 1 to the greatest size.
  Pixels(int width, int height);
  // The same for whoever writes each of them: until then, they may be anything.
  static Pixels ToBeWritten(int width, int height);
  static void CheckSize(int width, int height);

  Pixel& At(int x, int y) { return values[static_cast<std::size_t>(y) * width + x]; }
  const Pixel& At(int x, int y) const { return values[static_cast<std::size_t>(y) * width + x]; }
  // Each new pixel is the mean of the area that it covers. Neither side may grow.
  Pixels Shrunk(int new_width, int new_height) const;
  // Each pixel is mixed with the two next to it on all four sides. Shrunk first, a picture is blurred all the more.
  Pixels Blurred() const;

  int width = 0, height = 0;
  std::vector<Pixel, Allocator<Pixel>> values;
};

// These throw std::invalid_argument for what is damaged.
Pixels DecodePng(std::string_view bytes);
Pixels DrawSvg(std::string_view text);
// Into pixels that are there already, and as many.
void DrawSvg(std::string_view text, std::span<Pixel> pixels);

std::string EncodePng(const Pixels& pixels);

}  // namespace OrvikGames::Tamsic
