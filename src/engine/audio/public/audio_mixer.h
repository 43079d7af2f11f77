#pragma once

#include <cstddef>
#include <functional>
#include <map>
#include <mutex>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/lifetime/subscription.h"
#include "engine/scene/ref.h"

namespace OrvikGames::Tamsic {

class AudioListener;
class AudioSource;
class MainLoop;
class Sound;

// Adds up all that plays. A device takes the result; without one, sounds still last as long as they would.
class AudioMixer final {
 public:
  // The group that all others go through.
  static constexpr std::string_view master = "Master";
  static constexpr float silence = -1000;

  explicit AudioMixer(MainLoop& loop);

  // In decibels. A group is there as soon as it is named, at 0.
  float Level(std::string_view group) const;
  void SetLevel(std::string_view group, float decibels);
  void ResetLevels() { levels_.clear(); }

  // The names of the sounds that play or wait for their delay.
  std::vector<std::string> Playing() const;

  // From then on, and until the result ends, time passes for sounds only by Render().
  Subscription ConnectDevice();
  // From any thread: the next samples of one channel, at the rate of the sounds.
  void Render(std::span<float> samples);

 private:
  friend AudioListener;
  friend AudioSource;

  struct Voice {
    Ref<AudioSource> source;
    Shared<const Sound> sound;
    bool is_one_shot;
    float volume;
    // In samples of the output, and of the sound.
    double delay, cursor = 0;
    // Taken from the source in each frame. The gain glides to its new value, or a fade would crackle.
    float gain = 0, last_gain = 0, pitch = 1;
    bool loops = false;
    // The samples of the sound.
    std::span<const float> own = {};

    bool HasEnded() const;
    void Skip(double samples);
    void AddTo(std::span<float> samples);
  };

  void Start(Voice voice);
  void Stop(const AudioSource& source, bool one_shots_too);
  bool IsPlaying(const AudioSource& source) const;
  bool IsWaiting(const AudioSource& source) const;
  void Follow(Voice& voice) const;
  bool IsHeard(const AudioSource& source) const;

  std::map<std::string, float, std::less<>> levels_;
  std::vector<Ref<AudioListener>> listeners_;
  bool has_device_ = false;
  mutable std::mutex mutex_;
  std::vector<Voice> voices_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
