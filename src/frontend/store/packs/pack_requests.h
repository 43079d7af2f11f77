#pragma once

#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "game/state/player_requests.h"

namespace OrvikGames::Tamsic {

class AwardReveals;
class GameStateRepository;
class IDialogService;
class ILoadingCounter;
class IMetricsService;
class IRoutineRunner;
class ITamsicApi;
struct PlayerProfile;

// What the player asks of his slots; see PlayerRequests::Send().
class PackRequests final : public HasNeeds {
 public:
  Observable<Unit> Unlock(int slot_index);
  Observable<Unit> Skip(int slot_index);
  Observable<Unit> Open(int slot_index);

 private:
  // After a failure: perhaps only the answer was lost. If so, the player sees what was in the pack after all.
  Observable<Unit> LookWhetherOpened(int slot_index, const Shared<const PlayerProfile>& before,
                                     const std::exception_ptr& error);
  void ShowLost(const PlayerProfile& before, const PlayerProfile& after) const;

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IDialogService> dialogs_{this};
  Need<ILoadingCounter> loading_{this};
  Need<IMetricsService> metrics_{this};
  Need<IRoutineRunner> routines_{this};
  Need<AwardReveals> reveals_{this};
  Need<PlayerRequests, DrawnProfile::OfMenu> requests_{this};

  SubscriptionSlot lost_;
};

}  // namespace OrvikGames::Tamsic
