/*
 * Checks Base64 in both directions, with and without padding, and the refusal of malformed texts.
 */
#include "engine/text/base64.h"

#include <stdexcept>

#include <gtest/gtest.h>

namespace OrvikGames::Tamsic {
namespace {

Bytes ToBytes(std::string_view text) {
  return {text.begin(), text.end()};
}

TEST(Base64, GoesBothWays) {
  // One, two and three bytes need two, one and no padding signs; the last case yields both + and
  // /.
  const std::pair<std::string_view, const char*> cases[] = {
      {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foobar", "Zm9vYmFy"}, {"\xFB\xEF\xFF", "++//"},
  };
  for (const auto& [plain, encoded] : cases) {
    EXPECT_EQ(ToBase64(ToBytes(plain)), encoded);
    EXPECT_EQ(FromBase64(encoded), ToBytes(plain));
  }
  EXPECT_EQ(FromBase64("Zg"), ToBytes("f"));
}

TEST(Base64, RefusesOtherTexts) {
  // A single leftover character holds six bits, too few for a byte.
  for (const char* text : {"Z", "Zm9vY", "Zm9*", "Zg===", "Zm 9v"}) {
    EXPECT_THROW(FromBase64(text), std::invalid_argument) << text;
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
