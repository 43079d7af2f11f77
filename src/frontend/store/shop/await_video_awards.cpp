/*
 * Yields after a rewarded video of one of the given placements, as soon as an award has been
 * fetched or, failing that, after 10 seconds. A new video replaces a wait that is still running,
 * which then yields nothing. Only references to ads and loading are kept, so both have to outlive
 * the observable.
 */
#include "frontend/store/shop/await_video_awards.h"

#include <algorithm>

#include "api/records/backend_settings.h"
#include "engine/reactive/reactive.h"
#include "foundation/requests/request_operators.h"
#include "platform/i_rewarded_ad_service.h"

namespace OrvikGames::Tamsic {
namespace {

// An award that comes later is shown all the same.
constexpr Duration longest_wait = 10s;

}  // namespace

Observable<Unit> AwaitVideoAwards(const IRewardedAdService& ads, ILoadingCounter& loading,
                                  const Observable<std::vector<AdPlacement>>& placements) {
  const auto is_ours = [](const RewardedPlacement& video, const std::vector<AdPlacement>& placements) {
    return std::ranges::count(placements, video.placement_name, &AdPlacement::placement_id) > 0;
  };
  const auto await_award = [&ads, &loading](bool) {
    // A false from AdRewardFetched is dropped and the wait goes on.
    const Observable<Unit> fetched = ads.AdRewardFetched() | Filter(std::identity()) | ToUnit();
    return Merge(fetched, Timer(longest_wait)) | First() | UseLoadingCounter(loading);
  };
  return ads.AdRewarded() | ZipWithLatest(placements, is_ours) | Filter(std::identity()) | SwitchMap(await_award);
}

}  // namespace OrvikGames::Tamsic
