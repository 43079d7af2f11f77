#pragma once

#include "engine/reactive/subject.h"
#include "foundation/requests/i_loading_counter.h"

namespace OrvikGames::Tamsic {

class LoadingCounter final : public ILoadingCounter {
 public:
  LoadingCounter();

  Observable<bool> IsLoading() const override;
  Subscription Start() override;

 private:
  // The subject hands them on one at a time and in order, from whichever thread they come, and holds no lock while it
  // does. So they can be added up without one.
  Subject<int> changes_;
  BehaviourSubject<int> active_operations_{0};
  Subscription counting_;
};

}  // namespace OrvikGames::Tamsic
