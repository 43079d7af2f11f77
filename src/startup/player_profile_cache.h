/*
 * Declares the cache that hands out the player's profile and starts the services that depend on
 * it. It holds no profile itself: the caller takes the one it has fetched and passes it to the
 * second step.
 */
#pragma once

#include "engine/container/need.h"
#include "game/state/i_player_profile_cache.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IGameConfig;
class IGameLogger;
class IRewardedAdService;
class ITamsicApi;
class IZentarSdkService;

class PlayerProfileCache final : public IPlayerProfileCache, public IDisposable, public HasNeeds {
 public:
  Observable<Shared<PlayerProfile>> FetchPlayerProfile() override;
  void InitialiseServices(const PlayerProfile& profile, bool refresh) override;

  void Dispose() override { starting_ads_.Dispose(); }

 private:
  void StartAds(const PlayerProfile& profile);

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IGameLogger> logger_{this};
  Need<IGameConfig> game_config_{this};
  Need<IZentarSdkService> zentar_sdk_{this};
  Need<IRewardedAdService> rewarded_ads_{this};

  // Says that the steps were run, not that the ads have started.
  bool services_initialised_ = false;
  // The callbacks of this request use the object, so it has to end in Dispose.
  SubscriptionSlot starting_ads_;
};

}  // namespace OrvikGames::Tamsic
