#pragma once

#include <vector>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class ILoadingCounter;
class IRewardedAdService;
struct AdPlacement;

// Whoever has watched a video of one of these waits, with the busy indicator, for what it has brought; but not for
// ever. It yields nothing of interest, and goes on until it is disposed.
Observable<Unit> AwaitVideoAwards(const IRewardedAdService& ads, ILoadingCounter& loading,
                                  const Observable<std::vector<AdPlacement>>& placements);

}  // namespace OrvikGames::Tamsic
