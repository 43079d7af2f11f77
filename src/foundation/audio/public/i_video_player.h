#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// Shows videos, which have a sound of their own: the music pauses for them.
class IVideoPlayer {
 public:
  virtual ~IVideoPlayer() = default;

  // Whether a video is open: now, then at each change.
  virtual Observable<bool> AdPlaying() const = 0;
};

}  // namespace OrvikGames::Tamsic
