#pragma once

#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

// Measures how long players wait. Whoever begins something that takes long starts its timer, and whoever shows the
// result stops it.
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
