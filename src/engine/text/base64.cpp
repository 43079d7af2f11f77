/*
 * Turns bytes into Base64 and back. Both directions shift their input into a 32-bit buffer and
 * take it out in groups of the other size, 6 bits or 8, while `bits` counts those still waiting.
 * Bits already used stay above them and drop out by the mask or the cast.
 */
#include "engine/text/base64.h"

#include <cstddef>
#include <stdexcept>

namespace OrvikGames::Tamsic {
namespace {

constexpr std::string_view digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

}  // namespace

std::string ToBase64(std::span<const std::uint8_t> bytes) {
  std::string text;
  text.reserve((bytes.size() + 2) / 3 * 4);
  std::uint32_t buffer = 0;
  int bits = 0;
  for (const std::uint8_t byte : bytes) {
    buffer = buffer << 8 | byte;
    for (bits += 8; bits >= 6; bits -= 6) text += digits[buffer >> (bits - 6) & 63];
  }
  // The single byte 0xFF leaves 2 bits, which move up by 4 to make 48, "w"; padding then turns
  // "/w" into "/w==".
  if (bits > 0) text += digits[buffer << (6 - bits) & 63];
  text.resize((text.size() + 3) / 4 * 4, '=');
  return text;
}

Bytes FromBase64(std::string_view text) {
  for (int padding = 0; padding < 2 && text.ends_with('='); ++padding) text.remove_suffix(1);
  Bytes bytes;
  bytes.reserve(text.size() * 3 / 4);
  std::uint32_t buffer = 0;
  int bits = 0;
  for (const char c : text) {
    const std::size_t digit = digits.find(c);
    if (digit == std::string_view::npos) throw std::invalid_argument("not a Base64 text");
    buffer = buffer << 6 | static_cast<std::uint32_t>(digit);
    bits += 6;
    if (bits >= 8) {
      bits -= 8;
      bytes.push_back(static_cast<std::uint8_t>(buffer >> bits));
    }
  }
  // A lone last digit, as in "AAAAA", has too few bits for a byte. The 2 or 4 bits left after
  // other endings only fill up the last digit and are dropped.
  if (bits == 6) throw std::invalid_argument("a Base64 text ends too early");
  return bytes;
}

}  // namespace OrvikGames::Tamsic
