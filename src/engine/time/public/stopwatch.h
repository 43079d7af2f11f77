#pragma once

#include <optional>

#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

// Measures how long something takes, on steady time.
class Stopwatch {
 public:
  explicit Stopwatch(const ITimeSource& time) : time_(&time) {}

  // Runs on from what was measured before.
  void Start() {
    if (!started_) started_ = time_->Elapsed();
  }
  void Stop() {
    measured_ = Elapsed();
    started_.reset();
  }
  // Stops and forgets.
  void Reset() { *this = Stopwatch(*time_); }
  void Restart() {
    Reset();
    Start();
  }

  bool IsRunning() const { return started_.has_value(); }
  Duration Elapsed() const { return measured_ + (started_ ? time_->Elapsed() - *started_ : Duration(0)); }

 private:
  const ITimeSource* time_;
  std::optional<Duration> started_;
  Duration measured_{0};
};

}  // namespace OrvikGames::Tamsic
