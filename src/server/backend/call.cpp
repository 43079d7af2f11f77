#include "call.h"

#include <algorithm>
#include <limits>

namespace OrvikGames::Tamsic::Server {

int Call::OffsetOf(Instant moment) const {
  const std::int64_t seconds = std::chrono::ceil<std::chrono::seconds>(moment - now).count();
  return static_cast<int>(
      std::clamp<std::int64_t>(seconds, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

}  // namespace OrvikGames::Tamsic::Server
