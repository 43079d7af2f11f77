#pragma once

#include <stdexcept>

#include "engine/reactive/observable.h"
#include "engine/tasks/workers.h"

namespace OrvikGames::Tamsic {

class TimeLimitError : public std::runtime_error {
 public:
  TimeLimitError() : std::runtime_error("Nothing came within the time limit.") {}
};

// Hears the stream on this thread. Who disposes there hears nothing more.
AnyOperator ObserveOn(const WorkerThread& thread);

// The same, and fails with a TimeLimitError when neither a value nor the end has come in time.
AnyOperator TimeLimit(Duration limit, WorkerThread& thread);

}  // namespace OrvikGames::Tamsic
