#pragma once

#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/lifetime/counted.h"
#include "engine/scene/data_asset.h"

namespace OrvikGames::Tamsic {

// A sound or a tune, synthesised from the tones that its file lists:
//
//   <Sound><tone wave="Triangle" length="0.1" pitch="660" endPitch="440" volume="0.4"/></Sound>
//   <Sound loopLength="4"><tone notes="D4 F4+A4 - C#5" step="1" length="1.5"/></Sound>
class Sound final : public DataAsset<Sound>, public Counted<Sound> {
 public:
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
    // In place of a pitch: the tone sounds for each of these notes, `step` seconds apart. A plus joins the notes of a
    // chord, and a dash is a rest.
    std::string notes;
    float step = 0;

    static void Describe(Fields<Tone>& fields);
  };

  Sound() = default;
  explicit Sound(std::vector<float> samples) : samples_(std::move(samples)) {}

  static void Describe(Fields<Sound>& fields);
  void Complete();

  // One channel, from -1 to 1. They are made at the first call, since a run of the game plays few of its sounds.
  // Belongs to the main thread.
  std::span<const float> Samples() const;
  double Length() const { return static_cast<double>(Samples().size()) / sample_rate; }

 private:
  std::vector<Tone> tones_;
  // For a sound that loops without a seam: what rings beyond this many seconds is heard at its start.
  std::optional<float> loop_length_;
  mutable std::vector<float> samples_;
};

void Describe(EnumNames<Sound::Wave>& names);

}  // namespace OrvikGames::Tamsic
