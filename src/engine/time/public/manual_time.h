#pragma once

#include <atomic>

#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

// Time that moves only when it is told to: a headless run steps frame by frame, and everything that waits sees just
// that.
class ManualTime final : public ITimeSource {
 public:
  explicit ManualTime(Instant start = Instant::Parse("2026-01-01T12:00:00Z")) : start_(start.Ticks()) {}

  Instant Now() const override { return Instant::FromTicks(start_ + elapsed_); }
  Duration Elapsed() const override { return Duration(elapsed_.load()); }

  void Advance(Duration span) { elapsed_ += span.count(); }
  // Sets the wall clock, as a player may; steady time stays as it is.
  void SetNow(Instant now) { start_ = now.Ticks() - elapsed_; }

 private:
  std::atomic<std::int64_t> start_;
  std::atomic<std::int64_t> elapsed_ = 0;
};

}  // namespace OrvikGames::Tamsic
