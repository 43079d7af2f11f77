#pragma once

#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

// Measures how long the player waits for things.
class IMetricsService {
 public:
  virtual ~IMetricsService() = default;

  // Anew, if it is running.
  virtual void StartTimer(Metric metric) = 0;
  // Reports its duration, if it is running.
  virtual void StopTimer(Metric metric) = 0;
  // Reports nothing.
  virtual void CancelTimer(Metric metric) = 0;
};

}  // namespace OrvikGames::Tamsic
