#pragma once

#include <vector>

#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "game/state/player_requests.h"

namespace OrvikGames::Tamsic {

class Clock;
class GameStateRepository;
class IGachaService;
class ILoadingCounter;
class IMetricsService;
class ITamsicApi;
class NextProfile;
struct ObjectiveSlot;
struct ObjectiveSlotModel;
struct ObjectivesScreenModel;

// The player's objectives, which battles advance and experience rewards.
class GameObjectivesService final : public IDisposable, public HasNeeds {
 public:
  Observable<std::vector<ObjectiveSlot>> ObjectiveSlots() const;
  // Whether one of them is new, complete or ready to be fetched.
  Observable<bool> ObjectiveBadgeText() const;
  Observable<Shared<ObjectivesScreenModel>> GetObjectiveScreenViewModel();
  Observable<bool> HasUnseen() const;
  // Tells the backend that the player has seen them, and yields with the profile that says so.
  Observable<Unit> MarkObjectivesSeen();

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void OnInitialise() override;

  Shared<ObjectiveSlotModel> MakeModel(const ObjectiveSlot& slot, int index);
  void Press(const ObjectiveSlotModel& slot);
  Observable<Unit> Claim(int slot_index);
  Observable<Unit> Refresh(int slot_index);
  Observable<Unit> Settle(const Observable<Unit>& request);

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<NextProfile> next_profile_{this};
  Need<PlayerRequests, DrawnProfile::Latest> requests_{this};
  Need<ILoadingCounter> loading_{this};
  Need<IMetricsService> metrics_{this};
  Need<IGachaService> packs_{this};
  Need<const Clock> clock_{this};

  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
