#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// The backend's layer of the configuration.
class IRemoteConfigService {
 public:
  virtual ~IRemoteConfigService() = default;

  // Yields once the new layer is in place, or the first try has failed: then it comes later, as soon as it can be had.
  virtual Observable<Unit> UpdateRemoteConfig() = 0;
};

}  // namespace OrvikGames::Tamsic
