#pragma once

#include <functional>

#include "engine/container/need.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class AwardReveals;
class GameStateRepository;
class IErrorService;
class ILoadingCounter;
class IMetricsService;
class IRoutineRunner;
class ITamsicApi;

// What the player asks of his slots, one thing at a time: the next can be asked for once the screen shows what came of
// the last. So neither a second press nor a lost answer pays twice.
//
// These yield when a new profile tells of it. If it fails, the player is told why, and the stream just ends.
class PackRequests final : public HasNeeds {
 public:
  Observable<Unit> Unlock(int slot_index);
  Observable<Unit> Skip(int slot_index);
  Observable<Unit> Open(int slot_index);

 private:
  Observable<Unit> Send(std::function<Observable<Unit>()> request);
  Observable<Unit> Explain(const std::exception_ptr& error) const;
  Observable<Unit> Refresh() const;
  void GoOnWhenShown();

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<ILoadingCounter> loading_{this};
  Need<IErrorService> errors_{this};
  Need<IMetricsService> metrics_{this};
  Need<IRoutineRunner> routines_{this};
  Need<AwardReveals> reveals_{this};

  bool is_under_way_ = false;
  SubscriptionSlot screen_;
};

}  // namespace OrvikGames::Tamsic
