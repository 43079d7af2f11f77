/*
 * Builds stream operators that pass everything through the queue of a worker thread.
 */
#include "engine/tasks/thread_operators.h"

namespace OrvikGames::Tamsic {

AnyOperator ObserveOn(const WorkerThread& thread) {
  return ObserveThrough(thread.Poster());
}

// Observes on the thread before it applies the limit, so values and timer meet in one queue. The
// thread is held by reference and must outlive the operator.
AnyOperator TimeLimit(Duration limit, WorkerThread& thread) {
  const auto timer = Create<Unit>([limit, &thread](const Observer<Unit>& observer) {
    return thread.After(limit, [observer] { observer.Yield({}); });
  });
  return AnyOperator([observe = ObserveOn(thread), end = TimeLimit(timer)](const Shared<SourceCore>& source,
                                                                           BoxValue box) {  //
    return end(observe(source, box), box);
  });
}

}  // namespace OrvikGames::Tamsic
