#pragma once

#include <stdexcept>
#include <vector>

#include "engine/loop/clock.h"
#include "engine/reactive/operators.h"
#include "engine/time/time.h"

// Streams that follow the clock and the frames of the main loop. What they start themselves is heard on the main
// thread, and they live within the life of the loop. Timers run on real time unless they are told otherwise; whatever
// belongs to a battle follows game time.

namespace OrvikGames::Tamsic {

enum class FramePhase;

// Once, after this time.
Observable<Unit> Timer(Duration span, ClockKind clock = ClockKind::Real);

// Again and again, first after one period. Late ticks do not put off the later ones, and missed ones are left out.
Observable<Unit> Interval(Duration period, ClockKind clock = ClockKind::Real);

// Once, in the next frame.
Observable<Unit> AfterThisFrame();

// In each frame, when the routines take their steps or in another phase.
Observable<Unit> EveryFrame();
Observable<Unit> EveryFrame(FramePhase phase);

// Passes everything on later by this time, but a failure at once.
AnyOperator Delay(Duration span, ClockKind clock = ClockKind::Real);

// The same by so many frames: until the routines of that frame, or another phase, such as its end, when all is laid
// out.
AnyOperator DelayFrames(int count);
AnyOperator DelayFrames(int count, FramePhase phase);

// Passes on the last value once this time has gone by without another. If the stream completes, it does not wait.
AnyOperator Debounce(Duration quiet, ClockKind clock = ClockKind::Real);

// The untyped half of the operator below.
Observable<std::vector<Boxed>> BufferBoxes(const Shared<SourceCore>& source, BoxValue box, Duration window,
                                           ClockKind clock);

// Collects the values of each window of this length, and passes them on at its end as one list, empty or not. If the
// stream completes, the last one does not wait.
inline auto Buffer(Duration window, ClockKind clock = ClockKind::Real) {
  return [window, clock]<class T>(const Observable<T>& source) {
    return HandleEach<std::vector<T>>(BufferBoxes(source.Core(), &Box<T>, window, clock),
                                      [](const std::vector<Boxed>& boxes, Emit<std::vector<T>> emit) {
                                        std::vector<T> values;
                                        values.reserve(boxes.size());
                                        for (const Boxed& box : boxes) {
                                          values.push_back(*static_cast<const T*>(box.get()));
                                        }
                                        emit(values);
                                      });
  };
}

class TimeLimitError final : public std::runtime_error {
 public:
  TimeLimitError() : std::runtime_error("Nothing came within the time limit.") {}
};

// Fails with a TimeLimitError when neither a value nor the end has come in time. Catch() can go on with another stream.
AnyOperator TimeLimit(Duration limit, ClockKind clock = ClockKind::Real);
// The same with a timer of one's own.
AnyOperator TimeLimit(const Observable<Unit>& timer);

// Passes on what comes on the main thread at once, and the rest, in order, with the queue of the next frame.
AnyOperator ObserveOnMainThread();

}  // namespace OrvikGames::Tamsic
