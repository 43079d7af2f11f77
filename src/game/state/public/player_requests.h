#pragma once

#include "engine/container/need.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IErrorService;
class ILoadingCounter;

// What the player pays for or claims, one thing at a time: the next can be asked for once the screens show what came of
// the last. After a failure, too, a new profile comes first, since perhaps only the answer was lost. So neither a
// second press nor a bad network counts twice.
//
// Each feature has its own.
class PlayerRequests final : public IDisposable, public HasNeeds {
 public:
  // Sends it at once, whether or not anybody subscribes. The request ends with the new profile that tells of it. If it
  // fails, the player is told why, and the stream just ends, as it does without a request while another is under way.
  Observable<Unit> Send(const Observable<Unit>& request);

  // For screens that show the latest profile at once, whatever the menu still has to play.
  void FollowLatestProfile() { follows_latest_ = true; }

  void Dispose() override { requests_.Dispose(); }

 private:
  Observable<Unit> Explain(const std::exception_ptr& error) const;
  void GoOnWhenShown();

  Need<GameStateRepository> repository_{this};
  Need<ILoadingCounter> loading_{this};
  Need<IErrorService> errors_{this};

  bool is_under_way_ = false, follows_latest_ = false;
  SubscriptionSlot screen_;
  Subscriptions requests_;
};

}  // namespace OrvikGames::Tamsic
