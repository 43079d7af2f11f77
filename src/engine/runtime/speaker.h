#pragma once

#include <cstdint>

#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class AudioMixer;

// Plays what the mixer renders on the sound card. Where there is none, it leaves the mixer to keep time by itself.
class Speaker final {
 public:
  explicit Speaker(AudioMixer& mixer);
  Speaker(const Speaker&) = delete;
  Speaker& operator=(const Speaker&) = delete;
  ~Speaker();

  void SetPaused(bool paused);

 private:
  bool has_audio_ = false;
  std::uint32_t device_ = 0;
  Subscription connection_;
};

}  // namespace OrvikGames::Tamsic
