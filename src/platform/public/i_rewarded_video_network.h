#pragma once

#include <optional>
#include <string>

#include "engine/reactive/observable.h"
#include "platform/i_rewarded_ad_service.h"

namespace OrvikGames::Tamsic {

struct RewardedVideoEvent {
  enum Kind { Available, LoadFailed, Opened, Rewarded, Closed };

  Kind kind;
  RewardedPlacement placement = {};    // Rewarded
  std::optional<double> revenue = {};  // Rewarded: in US dollars
  std::string problem = {};            // LoadFailed
};

// The library of an ad network, as far as videos that pay need it. The network has the backend pay, by a call of its
// own.
class IRewardedVideoNetwork {
 public:
  virtual ~IRewardedVideoNetwork() = default;

  // The backend and the publisher know the player by ids of their own.
  virtual void Start(const std::string& app_id, const std::string& player_id, const std::string& platform_user_id) = 0;
  // Tells developers whether the library is built in as it should be.
  virtual void ValidateIntegration() = 0;
  virtual void SetConsent(bool is_given) = 0;
  virtual void SetPaused(bool is_paused) = 0;

  virtual bool HasVideo() const = 0;
  // Whether the placement shows no more videos for now.
  virtual bool IsCapped(const std::string& placement_id) const = 0;
  virtual void ShowVideo(const std::string& placement_id) = 0;
  virtual Observable<RewardedVideoEvent> Events() const = 0;
};

}  // namespace OrvikGames::Tamsic
