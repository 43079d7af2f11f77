#pragma once

#include <string_view>

namespace OrvikGames::Tamsic {

// No proxy is asked for such a host, since it would look for it on its own device.
inline bool IsThisDevice(std::string_view host) {
  return host == "localhost" || host == "127.0.0.1" || host == "[::1]";
}

}  // namespace OrvikGames::Tamsic
