/*
 * Runs changes between numbered states, each with an exit and an enter step, in one routine at a
 * time. ChangeTo() starts that routine or, while it runs, leaves the newest wish in the record,
 * which the routine looks at before it ends. Routine and machine share the record, so it stays
 * valid when a step destroys the machine.
 */
#include "engine/routines/state_machine.h"

#include <map>
#include <utility>

#include "engine/log/log.h"
#include "engine/routines/routine_runner.h"

namespace OrvikGames::Tamsic {

// Apart from the machine, which one of its own steps may destroy.
struct StateMachineCore::Record {
  std::map<int, StateSteps> steps;
  std::optional<int> current;
  // The running change, where it leads, and what follows it.
  RoutineHandle change;
  int target = 0;
  std::optional<int> next;
};

StateMachineCore::StateMachineCore(RoutineRunner& routines)
    : routines_(routines), record_(std::make_shared<Record>()) {}

StateMachineCore::~StateMachineCore() {
  record_->change.Stop();
}

void StateMachineCore::Define(int state, StateSteps steps) {
  record_->steps[state] = std::move(steps);
}

void StateMachineCore::ChangeTo(int state) {
  if (!record_->change.HasEnded()) {
    // While 1 is being entered, wishes for 2 and then 1 leave nothing queued; wishes for 2 and
    // then 3 leave just 3.
    record_->next = state == record_->target ? std::nullopt : std::optional(state);
  } else if (record_->current != state) {
    routines_.Start(Change(record_, state));
  }
}

std::optional<int> StateMachineCore::Current() const {
  return record_->current;
}

Routine StateMachineCore::Change(Shared<Record> record, int state) {
  record->change = co_await ThisRoutine();
  record->next = state;
  while (record->next) {
    record->target = *std::exchange(record->next, std::nullopt);
    if (const auto left = std::exchange(record->current, std::nullopt)) {
      try {
        co_await record->steps[*left].exit.Begin();
      } catch (...) {
        Log::Exception(std::current_exception());
      }
    }
    try {
      co_await record->steps[record->target].enter.Begin();
      // A failed enter leaves no current state, so the same state may be asked for again.
      record->current = record->target;
    } catch (...) {
      Log::Exception(std::current_exception());
    }
  }
}

}  // namespace OrvikGames::Tamsic
