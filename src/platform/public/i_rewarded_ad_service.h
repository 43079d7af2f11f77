#pragma once

#include <string>

#include "foundation/audio/i_video_player.h"

namespace OrvikGames::Tamsic {

// What the ad network says of a video that has been watched.
struct RewardedPlacement {
  std::string placement_name, reward_name;
  int reward_amount = 0;
};

// Videos that pay. The backend grants the reward, which comes with the profile some time after the video.
class IRewardedAdService : public IVideoPlayer {
 public:
  // Starts the ad network for this player.
  virtual void Init(const std::string& app_id, const std::string& user_id, const std::string& platform_user_id,
                    bool debug) = 0;

  // Whether there has been a video: now, then at each change.
  virtual Observable<bool> AdAvailability() const = 0;
  virtual bool IsRewardedVideoAvailableForPlacement(const std::string& placement_id) const = 0;
  virtual void PlayRewardedVideo(const std::string& placement_id) = 0;
  // Each time that the player has watched one to the end.
  virtual Observable<RewardedPlacement> AdRewarded() const = 0;

  // Whether what the player was promised has come: now, then at each change.
  virtual Observable<bool> AdRewardFetched() const = 0;
  virtual bool HasRewardFetched() const = 0;
  virtual void HandleRewardFetched() = 0;

  // Fetches the placements: which there are, and when each is open again.
  virtual Observable<Unit> RefreshAdConfig() = 0;
};

}  // namespace OrvikGames::Tamsic
