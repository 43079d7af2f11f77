#pragma once

#include <array>
#include <cstdint>
#include <string_view>

namespace OrvikGames::Tamsic {

using Sha1Digest = std::array<std::uint8_t, 20>;

// SHA-1 no longer resists forgery: use it only where a protocol asks for it.
Sha1Digest Sha1(std::string_view bytes);

// Signs a text with a secret that its reader knows too.
Sha1Digest HmacSha1(std::string_view secret, std::string_view bytes);

}  // namespace OrvikGames::Tamsic
