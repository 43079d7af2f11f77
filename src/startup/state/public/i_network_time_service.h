#pragma once

namespace OrvikGames::Tamsic {

// The time as a server tells it, which the player cannot set.
class INetworkTimeService {
 public:
  virtual ~INetworkTimeService() = default;

  virtual void Refresh() = 0;
};

}  // namespace OrvikGames::Tamsic
