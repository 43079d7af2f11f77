#pragma once

#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class AudioSource;
class Clock;

// Moves the volume of one source, evenly and in game time.
class AudioSourceFader final {
 public:
  static constexpr Duration fade_in_duration = 500ms, fade_out_duration = 1s;

  AudioSourceFader(AudioSource& source, const Clock& clock) : source_(&source), clock_(&clock) {}

  AudioSource& Source() const { return *source_; }

  // Plays the source from its start, and from silence.
  void FadeIn(float target_volume, Duration duration = fade_in_duration);
  // Stops it at the end.
  void FadeOut(Duration duration = fade_out_duration) { FadeTo(0, duration); }
  // Leaves the source as it is.
  void Stop() { is_active_ = false; }
  // Once in each frame.
  void Update();

 private:
  void FadeTo(float target_volume, Duration duration);

  AudioSource* source_;
  const Clock* clock_;
  bool is_active_ = false;
  float start_volume_ = 0, target_volume_ = 0;
  Duration start_time_{0}, end_time_{0};
};

}  // namespace OrvikGames::Tamsic
