#pragma once

#include <memory>
#include <stdexcept>

#include "engine/reactive/observable.h"
#include "engine/tasks/workers.h"

namespace OrvikGames::Tamsic {

class TimeLimitError : public std::runtime_error {
 public:
  TimeLimitError() : std::runtime_error("Nothing came within the time limit.") {}
};

// The untyped halves of the operators below.
Shared<SourceCore> MoveToThread(Shared<SourceCore> source, BoxValue box, const WorkerThread& thread);
Shared<SourceCore> LimitOnThread(Shared<SourceCore> source, Duration limit, WorkerThread& thread);

// Hears the stream on this thread. Who disposes there hears nothing more.
inline auto ObserveOn(const WorkerThread& thread) {
  return [&thread]<class T>(const Observable<T>& source) {
    return Observable<T>(MoveToThread(source.Core(), &Box<T>, thread));
  };
}

// The same, and fails with a TimeLimitError when neither a value nor the end has come in time.
inline auto TimeLimit(Duration limit, WorkerThread& thread) {
  return [limit, &thread]<class T>(const Observable<T>& source) {
    return Observable<T>(LimitOnThread(MoveToThread(source.Core(), &Box<T>, thread), limit, thread));
  };
}

}  // namespace OrvikGames::Tamsic
