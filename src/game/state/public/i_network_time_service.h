#pragma once

#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

// The time as a server tells it, which the player cannot set. Until one has answered, it runs on from the device's.
class INetworkTimeService {
 public:
  virtual ~INetworkTimeService() = default;

  virtual Instant Date() const = 0;
  // Whether a server has answered since the last refresh.
  virtual bool IsServerTime() const = 0;
  // For when the device may have slept.
  virtual void Refresh() = 0;
};

}  // namespace OrvikGames::Tamsic
