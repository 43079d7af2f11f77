/*
 * Picks the store's advert placements from the config and tells which can be played and are new.
 * Readiness and the count of new ones are asked again at each availability signal of the ad
 * service. Play() only starts a video; AwaitVideoAwards runs apart from it, from OnInitialise() to
 * Dispose().
 */
#include "shop_videos.h"

#include <algorithm>

#include "api/records/backend_settings.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "frontend/store/shop/await_video_awards.h"
#include "game/state/game_state_repository.h"
#include "platform/i_rewarded_ad_service.h"

namespace OrvikGames::Tamsic {

void ShopVideos::OnInitialise() {
  AwaitVideoAwards(*ads_, *loading_, Placements()).Subscribe().AddTo(subscriptions_);
}

Observable<std::vector<AdPlacement>> ShopVideos::Placements() const {
  return repository_->AdConfig() | Map([](const Shared<const AdConfigResponse>& config) {
           // Works on a copy, as the config is shared and const.
           std::vector<AdPlacement> placements = config->placements;
           std::erase_if(placements, [](const AdPlacement& placement) {
             return !placement.enabled || placement.location != AdPlacementLocation::Store;
           });
           return placements;
         });
}

Observable<bool> ShopVideos::IsReady(const AdPlacement& placement) const {
  // The signal's value is ignored: it only prompts a question about this one placement.
  const auto ask = [this, id = placement.placement_id](bool) { return ads_->IsRewardedVideoAvailableForPlacement(id); };
  return ads_->AdAvailability() | Map(ask) | Distinct();
}

Observable<int> ShopVideos::CountNew(const std::vector<AdPlacement>& placements) const {
  const auto count = [=, this](bool) {
    return static_cast<int>(std::ranges::count_if(placements, [&](const AdPlacement& placement) {
      // The age is judged anew only when availability changes, not as time passes.
      return placement.IsNewAt(clock_->Now()) && ads_->IsRewardedVideoAvailableForPlacement(placement.placement_id);
    }));
  };
  return ads_->AdAvailability() | Map(count) | Distinct();
}

void ShopVideos::Play(const std::string& placement_id) {
  ads_->PlayRewardedVideo(placement_id);
}

}  // namespace OrvikGames::Tamsic
