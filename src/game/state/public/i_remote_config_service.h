#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// The backend's layer of the configuration.
class IRemoteConfigService {
 public:
  virtual ~IRemoteConfigService() = default;

  // Yields once the new layer is in place. A failure is reported, and leaves an empty one.
  virtual Observable<Unit> UpdateRemoteConfig() = 0;
};

}  // namespace OrvikGames::Tamsic
