#pragma once

#include <optional>

#include "api/records/player_changes.h"
#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "game/state/i_player_changes_service.h"

namespace OrvikGames::Tamsic {

class IConfigService;
class IErrorService;
class ITamsicApi;

// Long polling: each answer holds at most one change, and names the offset at which to ask next.
class PlayerChangesService final : public IPlayerChangesService, public HasNeeds {
 public:
  Observable<Shared<const PlayerChangeResponse>> PlayerChangeObservable() const override;
  Observable<Unit> ChangesMissed() const override { return changes_missed_; }
  Observable<Unit> PrecacheLatestOffset() override;
  void StartPolling() override;
  void StopPolling() override { polling_.Clear(); }
  void Dispose() override { polling_.Dispose(); }

 private:
  using Answer = Observable<PlayerChangeRawResponse>;

  Answer Poll(std::optional<int> offset);
  // What stands for the answer, once it is time to ask again.
  Answer Recover(const std::exception_ptr& error);
  void Take(PlayerChangeRawResponse answer);

  Need<ITamsicApi> api_{this};
  Need<IConfigService> config_{this};
  Need<IErrorService> errors_{this};

  BehaviourSubject<Shared<const PlayerChangeResponse>> latest_change_;
  Property<bool> is_precached_;
  Subject<Unit> changes_missed_;
  BehaviourSubject<std::optional<int>> offset_{std::nullopt};
  int unreadable_in_a_row_ = 0;
  Duration backoff_{0};
  Subscriptions polling_;
};

}  // namespace OrvikGames::Tamsic
