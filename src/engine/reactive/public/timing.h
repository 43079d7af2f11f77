#pragma once

#include "engine/loop/clock.h"
#include "engine/reactive/observable.h"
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

// Passes on the last value once this time has gone by without another. If the stream completes, it does not wait.
AnyOperator Debounce(Duration quiet, ClockKind clock = ClockKind::Real);

// Passes on what comes on the main thread at once, and the rest, in order, with the queue of the next frame.
AnyOperator ObserveOnMainThread();

}  // namespace OrvikGames::Tamsic
