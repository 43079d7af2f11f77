#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// The backend's layer of the configuration.
class IRemoteConfigService {
 public:
  virtual ~IRemoteConfigService() = default;

  // Yields once the new layer is in place, or that has failed or taken too long: then it comes as soon as it can be
  // had.
  virtual Observable<Unit> UpdateRemoteConfig() = 0;
};

}  // namespace OrvikGames::Tamsic
