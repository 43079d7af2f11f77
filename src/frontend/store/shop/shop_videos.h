#pragma once

#include <string>
#include <vector>

#include "engine/container/need.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class Clock;
class GameStateRepository;
class ILoadingCounter;
class IRewardedAdService;
struct AdPlacement;

// The videos among the shop's offers.
class ShopVideos final : public IDisposable, public HasNeeds {
 public:
  // These tell it now, then at each change.
  Observable<std::vector<AdPlacement>> Placements() const;
  Observable<bool> IsReady(const AdPlacement& placement) const;
  // How many of them can be watched, and are new to the player.
  Observable<int> CountNew(const std::vector<AdPlacement>& placements) const;

  void Play(const std::string& placement_id);

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void OnInitialise() override;

  Need<GameStateRepository> repository_{this};
  Need<ILoadingCounter> loading_{this};
  Need<IRewardedAdService> ads_{this};
  Need<const Clock> clock_{this};

  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
