/*
 * Keeps a running sum of operations: Start() adds 1, and the end of its handle takes it away
 * again.
 */
#include "loading_counter.h"

#include <functional>

#include "engine/reactive/operators.h"

namespace OrvikGames::Tamsic {

LoadingCounter::LoadingCounter()
    : counting_((changes_ | Scan(0, std::plus())).Subscribe(active_operations_.AsObserver())) {}

Observable<bool> LoadingCounter::IsLoading() const {
  // From 1 to 2 operations the answer stays true, and Distinct drops the repeat.
  return active_operations_ | Map([](int count) { return count > 0; }) | Distinct();
}

Subscription LoadingCounter::Start() {
  changes_.OnNext(1);
  return Subscription([changes = changes_.AsObserver()] { changes.OnNext(-1); });
}

}  // namespace OrvikGames::Tamsic
