#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class IRewardedAdService {
 public:
  virtual ~IRewardedAdService() = default;

  // Whether a video is open: now, then at each change.
  virtual Observable<bool> AdPlaying() const = 0;
};

}  // namespace OrvikGames::Tamsic
