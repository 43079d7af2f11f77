#pragma once

#include <vector>

#include "engine/lifetime/counted.h"
#include "engine/scene/data_asset.h"

namespace OrvikGames::Tamsic {

// A sound, synthesised from the tones that its file lists:
//
//   <Sound><tone wave="Triangle" length="0.1" pitch="660" endPitch="440" volume="0.4"/></Sound>
struct Sound final : DataAsset<Sound>, Counted<Sound> {
  static constexpr int sample_rate = 44100;

  enum class Wave {
    Sine,
    Triangle,
    Noise,  // the pitch is how bright it is
  };
  // It swells, then dies away.
  struct Tone {
    Wave wave = Wave::Sine;
    float at = 0, length = 0.1f, attack = 0.004f;  // in seconds
    float pitch = 440;                             // in hertz
    std::optional<float> end_pitch;
    float volume = 0.5f;

    static void Describe(Fields<Tone>& fields);
  };

  std::vector<Tone> tones;
  // One channel, from -1 to 1. Code can set them itself.
  std::vector<float> samples;

  static void Describe(Fields<Sound>& fields);
  // Adds the tones to the samples.
  void Complete();
  double Length() const { return static_cast<double>(samples.size()) / sample_rate; }
};

void Describe(EnumNames<Sound::Wave>& names);

}  // namespace OrvikGames::Tamsic
