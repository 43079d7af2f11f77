#pragma once

#include <optional>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// What the backend knows of devices like this one.
class IDeviceConfigService {
 public:
  virtual ~IDeviceConfigService() = default;
  // How much it can draw; none until that is known. Now, then at each change.
  virtual Observable<std::optional<float>> DeviceScore() const = 0;
};

}  // namespace OrvikGames::Tamsic
