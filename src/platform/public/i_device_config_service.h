#pragma once

#include <optional>

#include "api/records/backend_settings.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// What the backend knows of devices like this one.
class IDeviceConfigService {
 public:
  virtual ~IDeviceConfigService() = default;
  // The class of this device, if it fits any: now, then at each change.
  virtual Observable<std::optional<DeviceConfig>> Config() const = 0;
  // How much it can draw; none until that is known. Now, then at each change.
  virtual Observable<std::optional<float>> DeviceScore() const = 0;
};

}  // namespace OrvikGames::Tamsic
