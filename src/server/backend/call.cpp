#include "call.h"

#include <chrono>

#include "engine/text/whole_numbers.h"

namespace OrvikGames::Tamsic::Server {

int Call::OffsetOf(Instant moment) const {
  return NearestInt(std::chrono::ceil<std::chrono::seconds>(moment - now).count());
}

}  // namespace OrvikGames::Tamsic::Server
