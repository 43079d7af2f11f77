/*
 * Fetches the player's profile through the repository and, once the caller hands a profile back,
 * logs in to the Zentar SDK and starts rewarded ads with the ids in it. The SDK calls run under
 * guards and the ad configuration is asked for with a subscription, so the ServerProfile flag is
 * set without waiting for the ads to start.
 */
#include "player_profile_cache.h"

#include "api/i_tamsic_api.h"
#include "api/records/player_profile.h"
#include "engine/log/log.h"
#include "engine/reactive/reactive.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/types/constants.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"
#include "game/state/init_operators.h"
#include "platform/i_rewarded_ad_service.h"
#include "platform/i_zentar_sdk_service.h"

namespace OrvikGames::Tamsic {

Observable<Shared<PlayerProfile>> PlayerProfileCache::FetchPlayerProfile() {
  logger_->Info("PlayerProfileCache::Fetching player profile.");
  return repository_->FetchPlayerProfile() | WithDebugInitDelay(*game_config_, InitFlags::ServerProfile) |
         Do([this] { logger_->Info("PlayerProfileCache::Player profile fetched."); });
}

void PlayerProfileCache::InitialiseServices(const PlayerProfile& profile, bool refresh) {
  // Repeated calls are harmless without `refresh`; with it the login, the attributes and the ads
  // all run again.
  if (services_initialised_ && !refresh) return;
  logger_->Info("PlayerProfileCache::Initialising player profile services.");
  logger_->Info("PlayerProfileCache::Calling zentarSdkService.LoginWithPlatformUser");
  // Libraries of others may fail here, which must keep nobody from playing.
  Log::Guard([&] { zentar_sdk_->LoginWithPlatformUser(profile.zentar_credentials.platform_user_id); });
  // Has a guard of its own, so that it is still tried when the login has failed.
  Log::Guard([&] { zentar_sdk_->UpdateDefaultUserAttributes(); });
  StartAds(profile);
  logger_->Info("PlayerProfileCache::Player profile services initialised.");
  services_initialised_ = true;
  repository_->SetInitFlags(InitFlags::ServerProfile);
}

void PlayerProfileCache::StartAds(const PlayerProfile& profile) {
  logger_->Info("PlayerProfileCache::Fetching rewarded ad config.");
  // The ids are copied, because `profile` is only a reference and may be gone when the answer
  // arrives.
  const auto start = [this, id = profile.id,
                      platform_id = profile.zentar_credentials.platform_user_id](const RewardedAdConfiguration& ads) {
    logger_->Info("PlayerProfileCache::Starting rewarded ads.");
    rewarded_ads_->Init(ads.app_id, id, platform_id, game_config_->Current().debug_enabled);
  };
  const auto give_up = [this](const std::exception_ptr& error) {
    logger_->ErrorFormat("PlayerProfileCache::Starting rewarded ads failed: {0}", error);
  };
  // A failure is logged and not tried again.
  starting_ads_.SubscribeTo(api_->GetRewardedAdConfig(PlatformNames::current_platform), start, give_up);
}

}  // namespace OrvikGames::Tamsic
