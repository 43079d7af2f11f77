/*
 * Compares SHA-1 and HMAC-SHA1 with published results, written as hexadecimal text. The inputs are
 * chosen by length, since the algorithm works on blocks of 64 bytes and mistakes tend to sit at
 * their borders.
 */
#include "engine/text/sha1.h"

#include <string>

#include <gtest/gtest.h>

namespace OrvikGames::Tamsic {
namespace {

std::string Hex(const Sha1Digest& digest) {
  std::string text;
  for (const std::uint8_t byte : digest) {
    // The high half comes first: 218 gives 13 and 10, and so da.
    text += "0123456789abcdef"[byte / 16];
    text += "0123456789abcdef"[byte % 16];
  }
  return text;
}

// The examples of FIPS 180 and RFC 3174.
TEST(Sha1, GivesThePublishedDigests) {
  // Eighty times eight bytes are 640, exactly ten blocks, so the padding has to fill a block of
  // its own.
  std::string ten_blocks;
  for (int i = 0; i < 80; ++i) ten_blocks += "01234567";
  // The third text has 56 bytes. With the padding byte and the eight bytes of the length it no
  // longer fits into one block and needs a second.
  const std::pair<std::string, const char*> cases[] = {
      {"", "da39a3ee5e6b4b0d3255bfef95601890afd80709"},
      {"abc", "a9993e364706816aba3e25717850c26c9cd0d89d"},
      {"abcdbcdecdefdefgefghfghighijhijkijkljklmklmnlmnomnopnopq", "84983e441c3bd26ebaae4aa1f95129e5e54670f1"},
      {ten_blocks, "dea356a2cddd90c7a7ecedc5ebb563934f460452"},
      {std::string(1'000'000, 'a'), "34aa973cd4c4daa4f61eeb2bdbad27316534016f"},
  };
  for (const auto& [text, digest] : cases) EXPECT_EQ(Hex(Sha1(text)), digest) << text.size() << " bytes";
}

// The examples of RFC 2202.
TEST(HmacSha1, GivesThePublishedSignatures) {
  // At 80 bytes the key is longer than a block, so HMAC replaces it by its digest first; the
  // shorter keys are filled up with zeros.
  const std::string long_key(80, '\xaa');
  const std::tuple<std::string, std::string, const char*> cases[] = {
      {std::string(20, '\x0b'), "Hi There", "b617318655057264e28bc0b6fb378c8ef146be00"},
      {"Jefe", "what do ya want for nothing?", "effcdf6ae5eb2fa2d27416d5f184df9c259a7c79"},
      {std::string(20, '\xaa'), std::string(50, '\xdd'), "125d7342b9ac11cd91a39af48aa17b4f63f175d3"},
      {long_key, "Test Using Larger Than Block-Size Key - Hash Key First", "aa4ae5e15272d00e95705637ce8a3b55ed402112"},
      {long_key, "Test Using Larger Than Block-Size Key and Larger Than One Block-Size Data",
       "e8e99d0f45237d786d6bbaa7965c7808bbff1a91"},
  };
  for (const auto& [key, text, signature] : cases) EXPECT_EQ(Hex(HmacSha1(key, text)), signature) << text;
}

TEST(HmacSha1, NoSecretIsAnEmptyOne) {
  // The first view has a null pointer and the second points to an empty text; both must count as
  // zero bytes, without the pointer being read.
  for (const std::string_view none : {std::string_view(), std::string_view("")}) {
    EXPECT_EQ(Hex(HmacSha1(none, none)), "fbdb1d1b18aa6c08324b7d64b71fb76370690e1d");
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
