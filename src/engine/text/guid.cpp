#include "engine/text/guid.h"

#include <array>
#include <cerrno>
#include <cstdint>
#include <system_error>

#include <unistd.h>

namespace OrvikGames::Tamsic {

std::string NewGuid() {
  constexpr const char* digits = "0123456789abcdef";
  // The 4 tells that the rest is random; y is 8 to b.
  std::string guid = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";
  std::array<std::uint8_t, 36> random;
  if (getentropy(random.data(), random.size()) != 0) throw std::system_error(errno, std::generic_category());
  for (std::size_t i = 0; i < guid.size(); ++i) {
    if (guid[i] == 'x') guid[i] = digits[random[i] % 16];
    if (guid[i] == 'y') guid[i] = digits[8 + random[i] % 4];
  }
  return guid;
}

}  // namespace OrvikGames::Tamsic
