#pragma once

#include <cstdint>
#include <string>

#include "engine/reactive/observable.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

// Sends one datagram and yields the first one that comes back. Each subscription asks anew; it fails when the host is
// not found, refuses or stays silent for too long.
Observable<std::string> QueryUdp(std::string host, std::uint16_t port, std::string datagram, Duration time_limit = 5s);

}  // namespace OrvikGames::Tamsic
