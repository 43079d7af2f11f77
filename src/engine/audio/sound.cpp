#include "engine/audio/sound.h"

#include <cmath>
#include <numbers>
#include <stdexcept>

#include "engine/random/random.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr float longest_seconds = 600;
constexpr double full_turn = 2 * std::numbers::pi;

void AddTone(const Sound::Tone& tone, std::vector<float>& samples) {
  if (!(tone.at >= 0 && tone.length > 0 && tone.at + tone.length <= longest_seconds)) {
    throw std::invalid_argument(Format("A tone lies within the first {0} seconds, and has a length.", longest_seconds));
  }
  const auto first = static_cast<std::size_t>(tone.at * Sound::sample_rate);
  const auto count = static_cast<std::size_t>(tone.length * Sound::sample_rate);
  samples.resize(std::max(samples.size(), first + count));
  Random random(first);
  double turns = 0, noise = 0;
  for (std::size_t i = 0; i < count; ++i) {
    const double seconds = static_cast<double>(i) / Sound::sample_rate, rest = 1 - seconds / tone.length;
    const double step = std::lerp(tone.end_pitch.value_or(tone.pitch), tone.pitch, rest) / Sound::sample_rate;
    turns += step;
    double value = 0;
    switch (tone.wave) {
      case Sound::Wave::Sine:
        value = std::sin(turns * full_turn);
        break;
      case Sound::Wave::Triangle:
        value = 4 * std::abs(turns + 0.25 - std::round(turns + 0.25)) - 1;
        break;
      case Sound::Wave::Noise:
        value = noise += (random.Fraction() * 2 - 1 - noise) * std::clamp(step * full_turn, 0.0, 1.0);
        break;
    }
    const double swell = seconds < tone.attack ? seconds / tone.attack : 1;
    samples[first + i] += static_cast<float>(value * swell * rest * rest * rest * tone.volume);
  }
}

}  // namespace

void Describe(EnumNames<Sound::Wave>& names) {
  names(Sound::Wave::Sine, "Sine")(Sound::Wave::Triangle, "Triangle")(Sound::Wave::Noise, "Noise");
}

void Sound::Tone::Describe(Fields<Tone>& fields) {
  fields("wave", &Tone::wave)("at", &Tone::at)("length", &Tone::length)("attack", &Tone::attack);
  fields("pitch", &Tone::pitch)("endPitch", &Tone::end_pitch)("volume", &Tone::volume);
}

void Sound::Describe(Fields<Sound>& fields) {
  fields("tone", &Sound::tones);
}

void Sound::Complete() {
  for (const Tone& tone : tones) AddTone(tone, samples);
}

}  // namespace OrvikGames::Tamsic
