/*
 * Reads one to four numbers from text, writes them back, blends them, and hands them out as a
 * certain type. A colour in hex digits and the words true and false become numbers as well, so
 * what was written is known afterwards by the count alone. Each As() checks that count and throws
 * std::invalid_argument if it does not fit.
 */
#include "engine/geometry/numbers.h"

#include <charconv>
#include <cstdint>
#include <stdexcept>

#include "engine/text/format.h"

namespace OrvikGames::Tamsic {
namespace {

[[noreturn]] void Refuse(std::string_view expected, std::string_view found) {
  throw std::invalid_argument(Format("Expected {0}, not '{1}'.", expected, found));
}

Numbers ParseColour(std::string_view text) {
  std::uint32_t bits = 0;
  const bool is_hex = std::from_chars(text.begin() + 1, text.end(), bits, 16).ptr == text.end();
  // The sizes include the '#'. They also keep the digits within 32 bits.
  if (!is_hex || (text.size() != 7 && text.size() != 9)) Refuse("a colour of six or eight hex digits", text);
  // Six digits mean an opaque colour: "#FF8000" becomes FF8000FF, so red 1, green 0.502, blue 0
  // and alpha 1.
  if (text.size() == 7) bits = bits << 8 | 0xFF;
  const auto channel = [&](int shift) { return static_cast<float>(bits >> shift & 0xFF) / 255; };
  return {{channel(24), channel(16), channel(8), channel(0)}, 4};
}

}  // namespace

Numbers Numbers::Parse(std::string_view text) {
  if (text.starts_with('#')) return ParseColour(text);
  if (text == "true" || text == "false") return {{text == "true" ? 1.f : 0.f}, 1};
  Numbers numbers;
  for (const char* next = text.begin(); next != text.end();) {
    if (*next == ' ') {
      ++next;
      continue;
    }
    float value = 0;
    const auto [end, error] = std::from_chars(next, text.end(), value);
    // std::from_chars also accepts "inf" and "nan", and stops without an error at the x of "1.5x";
    // all of these are refused.
    const bool is_number = error == std::errc() && std::isfinite(value) && (end == text.end() || *end == ' ');
    // A fifth number is refused before it could be written past the four values.
    if (!is_number || numbers.count == 4) Refuse("one to four numbers", text);
    numbers.values[numbers.count++] = value;
    next = end;
  }
  // Reached with empty text or nothing but spaces.
  if (numbers.count == 0) Refuse("one to four numbers", text);
  return numbers;
}

std::string Numbers::ToText() const {
  std::string text;
  // Qualified, since the method's own name hides the free function.
  for (int i = 0; i < count; ++i) text.append(i > 0 ? " " : "").append(Tamsic::ToText(values[i]));
  return text;
}

// Goes by its own count; `to` should have as many numbers, which Keys::Parse() sees to for its
// keys.
Numbers Numbers::Blend(const Numbers& to, float share) const {
  Numbers blended = *this;
  for (int i = 0; i < count; ++i) blended.values[i] = Lerp(values[i], to.values[i], share);
  return blended;
}

template <>
float Numbers::As<float>() const {
  if (count != 1) Refuse("one number", ToText());
  return values[0];
}

template <>
Vec2 Numbers::As<Vec2>() const {
  if (count != 2) Refuse("two numbers", ToText());
  return {values[0], values[1]};
}

template <>
Vec3 Numbers::As<Vec3>() const {
  // Two numbers will do for a point in the plane; the third is then the one that parsing left
  // untouched.
  if (count != 2 && count != 3) Refuse("two or three numbers", ToText());
  return {values[0], values[1], values[2]};
}

template <>
Colour Numbers::As<Colour>() const {
  if (count != 4) Refuse("a colour", ToText());
  return {values[0], values[1], values[2], values[3]};
}

template <>
Borders Numbers::As<Borders>() const {
  if (count != 1 && count != 2 && count != 4) Refuse("one, two or four numbers", ToText());
  // The remainder repeats what was given: "4 8" becomes 4, 8, 4, 8, and a single number goes to
  // all four.
  return {values[0], values[1 % count], values[2 % count], values[3 % count]};
}

}  // namespace OrvikGames::Tamsic
