#pragma once

#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "game/state/player_requests.h"

namespace OrvikGames::Tamsic {

class AwardReveals;
class GameStateRepository;
class ILoadingCounter;
class IMetricsService;
class IRoutineRunner;
class ITamsicApi;

// What the player asks of his slots. These yield when a new profile tells of it. If it fails, the player is told why,
// and the stream just ends.
class PackRequests final : public HasNeeds {
 public:
  Observable<Unit> Unlock(int slot_index);
  Observable<Unit> Skip(int slot_index);
  Observable<Unit> Open(int slot_index);

 private:
  Observable<Unit> Refresh() const;

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<ILoadingCounter> loading_{this};
  Need<IMetricsService> metrics_{this};
  Need<IRoutineRunner> routines_{this};
  Need<AwardReveals> reveals_{this};
  Need<PlayerRequests, DrawnProfile::OfMenu> requests_{this};
};

}  // namespace OrvikGames::Tamsic
