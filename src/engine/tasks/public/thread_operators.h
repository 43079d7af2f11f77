#pragma once

#include "engine/reactive/timing.h"
#include "engine/tasks/workers.h"

namespace OrvikGames::Tamsic {

// Hears the stream on this thread. Who disposes there hears nothing more.
AnyOperator ObserveOn(const WorkerThread& thread);

// The same, and fails with a TimeLimitError when neither a value nor the end has come in time.
AnyOperator TimeLimit(Duration limit, WorkerThread& thread);

}  // namespace OrvikGames::Tamsic
