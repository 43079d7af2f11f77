#pragma once

#include <string>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class IRewardedAdService {
 public:
  virtual ~IRewardedAdService() = default;

  // Starts the ad network for this player.
  virtual void Init(const std::string& app_id, const std::string& user_id, const std::string& platform_user_id,
                    bool debug) = 0;
  // Whether a video is open: now, then at each change.
  virtual Observable<bool> AdPlaying() const = 0;
  // What the player was promised for a video has come.
  virtual void HandleRewardFetched() = 0;
};

}  // namespace OrvikGames::Tamsic
