#pragma once

#include "engine/records/json.h"

namespace OrvikGames::Tamsic {

// A component that adds to what UiInteractionTracking reports of the control that it lies on, or below.
class ITrackingDataProvider {
 public:
  virtual ~ITrackingDataProvider() = default;

  // Otherwise nothing is reported at all.
  virtual bool IsTrackingEventAllowed() const = 0;
  virtual Json::Object GetPayload() const = 0;
};

}  // namespace OrvikGames::Tamsic
