#pragma once

#include <string>

namespace OrvikGames::Tamsic {

// The service that finds out which advertisement has brought a player. Desktops have none.
class IAttributionEventHandler {
 public:
  virtual ~IAttributionEventHandler() = default;

  virtual void UpdatePushToken(const std::string& token) = 0;
};

}  // namespace OrvikGames::Tamsic
