#pragma once

#include <cstdint>
#include <functional>

#include "engine/lifetime/listeners.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

// Every timer and every wait runs on one of these.
enum class ClockKind {
  Real,  // steady time of the device
  Game,  // scaled by the battle speed
};

// The times of the running frame. They stand still until the next frame begins; only Now() moves on.
class Clock {
 public:
  static constexpr double min_scale = 0.01;
  static constexpr double max_scale = 100;

  explicit Clock(Shared<const ITimeSource> source);

  // The wall clock. Any thread may ask.
  Instant Now() const { return source_->Now(); }
  // For what measures time by itself, on any thread.
  const ITimeSource& Source() const { return *source_; }

  // Time since the loop began.
  Duration Time(ClockKind kind) const { return kind == ClockKind::Real ? real_time_ : game_time_; }
  // Length of the last frame; it may be 0.
  Duration FrameTime(ClockKind kind) const { return kind == ClockKind::Real ? real_frame_ : game_frame_; }
  double FrameSeconds(ClockKind kind = ClockKind::Game) const { return Seconds(FrameTime(kind)); }
  std::uint64_t FrameCount() const { return frame_count_; }

  // How fast game time runs; a value outside the limits is moved to the nearer one.
  double Scale() const { return scale_; }
  void SetScale(double scale);
  // Hears the new scale each time that it moves, inside SetScale().
  Subscription OnScaleChanged(std::function<void(double)> listener);

 private:
  friend class MainLoop;

  void BeginFrame();
  // Steady time at this very moment, since a timer that is set late in a long frame must still wait its full time.
  Duration RealTimeNow() const { return source_->Elapsed() - start_; }

  Shared<const ITimeSource> source_;
  Duration start_;
  Duration real_time_{0}, game_time_{0}, real_frame_{0}, game_frame_{0};
  std::uint64_t frame_count_ = 0;
  double scale_ = 1;
  Listeners<double> scale_listeners_;
};

}  // namespace OrvikGames::Tamsic
