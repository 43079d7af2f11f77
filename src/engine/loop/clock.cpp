/*
 * Advances real and game time once per frame, so that both stand still between two calls of
 * BeginFrame(). At scale 0.5, a real frame of 20 ms moves game time by 10 ms.
 */
#include "engine/loop/clock.h"

#include <algorithm>

#include "engine/log/log.h"

namespace OrvikGames::Tamsic {

Clock::Clock(Shared<const ITimeSource> source) : source_(std::move(source)), start_(source_->Elapsed()) {}

void Clock::SetScale(double scale) {
  scale_ = std::clamp(scale, min_scale, max_scale);
  // Listeners get the clamped scale, even if it is unchanged.
  scale_listeners_.Each([&](const auto& listener) { Log::Guard([&] { listener(scale_); }); });
}

Subscription Clock::OnScaleChanged(std::function<void(double)> listener) {
  return scale_listeners_.Add(std::move(listener));
}

void Clock::BeginFrame() {
  const Duration now = RealTimeNow();
  real_frame_ = now - real_time_;
  game_frame_ = FromSeconds(Seconds(real_frame_) * scale_);
  real_time_ = now;
  game_time_ += game_frame_;
  ++frame_count_;
}

}  // namespace OrvikGames::Tamsic
