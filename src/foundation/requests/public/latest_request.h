#pragma once

#include "engine/reactive/reactive.h"

namespace OrvikGames::Tamsic {

// Requests for the same thing, of which only the newest counts. Somebody may wait for any of them, so that one also
// ends when it has been replaced.
class LatestRequest {
 public:
  // Takes the place of the one before when somebody subscribes. Yields once, also for a request that says nothing.
  Observable<Unit> Run(const Observable<Unit>& request) {
    return Defer([=, this] {
      const int number = ++count_;
      End();
      is_running_.Set(true);
      const auto end = [=, this] {
        if (number == count_) is_running_.Set(false);
      };
      return Merge(Concat(request, Return(Unit())), replaced_) | First() | Finally(end);
    });
  }
  void End() { replaced_.OnNext({}); }

  bool IsRunning() const { return is_running_.Value(); }
  // Yields when none is under way: now, or after the newest.
  Observable<Unit> WaitForEnd() const {
    return is_running_ | Filter([](bool is_running) { return !is_running; }) | First() | ToUnit();
  }

 private:
  Subject<Unit> replaced_;
  Property<bool> is_running_;
  int count_ = 0;
};

}  // namespace OrvikGames::Tamsic
