#pragma once

#include "engine/reactive/reactive.h"

namespace OrvikGames::Tamsic {

// Requests for the same thing, of which only the newest counts. Somebody may wait for any of them, so that one also ends
// when it has been replaced.
class LatestRequest {
 public:
  // Takes the place of the one before when somebody subscribes. Yields once, also for a request that says nothing.
  Observable<Unit> Run(const Observable<Unit>& request) {
    return Defer([=, this] {
      End();
      is_running_ = true;
      return Merge(Concat(request, Return(Unit())), replaced_) | First() | Finally([this] { is_running_ = false; });
    });
  }
  void End() { replaced_.OnNext({}); }
  bool IsRunning() const { return is_running_; }

 private:
  Subject<Unit> replaced_;
  bool is_running_ = false;
};

}  // namespace OrvikGames::Tamsic
