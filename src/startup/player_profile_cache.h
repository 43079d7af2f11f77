#pragma once

#include "game/state/i_player_profile_cache.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IGameConfig;
class IGameLogger;
class IRewardedAdService;
class ITamsicApi;
class IZentarSdkService;

class PlayerProfileCache final : public IPlayerProfileCache, public IDisposable {
 public:
  void Initialise(ITamsicApi& api, GameStateRepository& repository, IGameLogger& logger, IGameConfig& game_config,
                  IZentarSdkService& zentar_sdk, IRewardedAdService& rewarded_ads);

  Observable<Shared<PlayerProfile>> FetchPlayerProfile() override;
  void InitialiseServices(const PlayerProfile& profile, bool refresh) override;

  void Dispose() override { starting_ads_.Dispose(); }

 private:
  void StartAds(const PlayerProfile& profile);

  ITamsicApi* api_ = nullptr;
  GameStateRepository* repository_ = nullptr;
  IGameLogger* logger_ = nullptr;
  IGameConfig* game_config_ = nullptr;
  IZentarSdkService* zentar_sdk_ = nullptr;
  IRewardedAdService* rewarded_ads_ = nullptr;

  bool services_initialised_ = false;
  SubscriptionSlot starting_ads_;
};

}  // namespace OrvikGames::Tamsic
