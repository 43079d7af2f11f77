/*
 * Fades one source by setting its volume anew in each Update() until the end time is reached.
 */
#include "audio_source_fader.h"

#include <cmath>

#include "engine/audio/audio_source.h"
#include "engine/loop/clock.h"

namespace OrvikGames::Tamsic {

void AudioSourceFader::FadeIn(float target_volume, Duration duration) {
  // Silence comes before Play(), and FadeTo() comes last, since it starts from the volume that it
  // finds.
  source_->SetVolume(0);
  source_->Play();
  FadeTo(target_volume, duration);
}

void AudioSourceFader::FadeTo(float target_volume, Duration duration) {
  is_active_ = true;
  start_volume_ = source_->Volume();
  target_volume_ = target_volume;
  start_time_ = clock_->Time(ClockKind::Game);
  end_time_ = start_time_ + duration;
}

void AudioSourceFader::Update() {
  if (!is_active_) return;
  const Duration now = clock_->Time(ClockKind::Game);
  is_active_ = now < end_time_;
  // A duration of zero never reaches the division, since is_active_ is false by then. From 0 to
  // 0.8 in 500 ms, the first 125 ms give a share of 0.25 and a volume of 0.2.
  const double share = is_active_ ? Seconds(now - start_time_) / Seconds(end_time_ - start_time_) : 1;
  source_->SetVolume(std::lerp(start_volume_, target_volume_, static_cast<float>(share)));
  if (!is_active_ && target_volume_ == 0) source_->Stop();
}

}  // namespace OrvikGames::Tamsic
