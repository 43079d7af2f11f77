/*
 * Runs a timer of 600 ms that each tap taken starts afresh, so taps 400 ms apart remain one
 * series.
 */
#include "engine/input/tap_series.h"

#include "engine/input/pointer.h"
#include "engine/reactive/reactive.h"

namespace OrvikGames::Tamsic {

void TapSeries::Begin() {
  pause_ = Timer(PointerEvent::longest_between_taps).Subscribe();
}

bool TapSeries::TakesTap() {
  if (pause_.IsDisposed()) return false;
  Begin();
  return true;
}

}  // namespace OrvikGames::Tamsic
