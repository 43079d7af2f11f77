/*
 * Turns a list of tones into samples, in two stages. Complete replaces each tone that has notes
 * with one tone per note, then throws on times and pitches that the arithmetic of the second stage
 * could not take. Samples adds the tones into one shared buffer, folds the tail of a loop back
 * onto its start, and keeps the result for later calls. Complete has to come first, since
 * rendering checks nothing and reads the pitch of a tone, not its notes.
 */
#include "engine/audio/sound.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

#include "engine/random/random.h"
#include "engine/text/split.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr float longest_seconds = 600;
constexpr float full_turn = 2 * std::numbers::pi_v<float>;

// Drops the fraction of a sample. A negative time has no valid conversion here, so Complete must
// have ruled it out.
std::size_t SamplesIn(float seconds) {
  return static_cast<std::size_t>(seconds * Sound::sample_rate);
}

// "A4" is 440 hertz; "C#5" and "Bb2" lie between the letters.
float PitchOf(std::string_view note) {
  // The place in this string is the number of semitones above C, with underscores where the sharps
  // lie: C is 0, A is 9, B is 11.
  const std::size_t letter = std::string_view("C_D_EF_G_A_B").find(note.substr(0, 1));
  const int shift = note.size() != 3 ? 0 : note[1] == '#' ? 1 : note[1] == 'b' ? -1 : 0;
  const bool is_note = note.size() == (shift ? 3u : 2u) && note[0] != '_' && letter != note.npos &&
                       note.back() >= '0' && note.back() <= '8';
  if (!is_note) throw std::invalid_argument(Format("Expected a note such as A4 or C#5, not '{0}'.", note));
  // Semitones from A4, whose letter is at 9. C#5 gives 12 + 0 + 1 - 9 = 4, and 440 * 2^(4/12) is
  // about 554 hertz.
  const int from_a4 = (note.back() - '4') * 12 + static_cast<int>(letter) + shift - 9;
  return 440 * std::exp2(static_cast<float>(from_a4) / 12);
}

// One tone for each note.
void SpellOut(Sound::Tone tone, std::vector<Sound::Tone>& tones) {
  const std::string notes = std::exchange(tone.notes, {});
  if (notes.empty()) return tones.push_back(tone);
  for (const std::string_view chord : Split(notes, ' ')) {
    if (chord.empty()) continue;
    for (const std::string_view note : Split(chord == "-" ? "" : chord, '+')) {
      tone.pitch = PitchOf(note);
      tones.push_back(tone);
    }
    // Added once per chord, so joined notes share a start: with a step of 1, the notes of "D4
    // F4+A4 - C#5" start at 0, 1, 1 and 3.
    tone.at += tone.step;
  }
}

// A cycle takes all 32 bits of the phase, so that it wraps by itself.
float Triangle(std::uint32_t phase) {
  constexpr std::uint32_t quarter = 1u << 30;
  // Adding a quarter makes the wave start at 0: after 0, 1, 2 and 3 quarters of a cycle it is at
  // 0, 1, 0 and -1. The conversion to float comes before std::abs, because the lowest integer has
  // no positive counterpart.
  return std::abs(static_cast<float>(static_cast<std::int32_t>(phase + quarter))) / quarter - 1;
}

// Bends a triangle into a sine, closer than the ear can tell and several times as fast as std::sin.
float Rounded(float triangle) {
  const float square = triangle * triangle;
  return triangle * (1.5706268f + square * (-0.6432292f + square * 0.0727102f));
}

// Pitch and loudness are worked out once for each block, which lets the compiler make several samples at a time.
constexpr int block_size = 16;

// `wave` makes a value of the phase, or of the share of a cycle that one sample takes. The last block may reach beyond
// the end of the tone.
template <class Wave>
void AddTone(const Sound::Tone& tone, float* samples, Wave wave) {
  const auto count = static_cast<int>(SamplesIn(tone.length));
  // At least one sample, so that an attack of 0 does not divide by zero.
  const float attack = std::max(tone.attack * Sound::sample_rate, 1.f);
  // Capped, since the last block can end past the tone: 4410 samples take 276 blocks, which write
  // 4416. The gain out there is 0 instead of negative.
  const auto share_at = [&](int i) { return std::min(static_cast<float>(i) / static_cast<float>(count), 1.f); };
  const auto gain_at = [&](int i) {
    const float rest = 1 - share_at(i);
    return std::min(static_cast<float>(i) / attack, 1.f) * rest * rest * rest * tone.volume;
  };
  std::uint32_t phase = 0;
  for (int first = 0; first < count; first += block_size, samples += block_size) {
    const float step = std::lerp(tone.pitch, tone.end_pitch.value_or(tone.pitch), share_at(first)) / Sound::sample_rate;
    // The highest pitch that Complete lets through, 22050 hertz, is half a cycle per sample, or
    // 2^31, which still fits.
    const auto advance = static_cast<std::uint32_t>(step * 0x1p32f);
    const float gain = gain_at(first), slope = (gain_at(first + block_size) - gain) / block_size;
    for (int i = 0; i < block_size; ++i)
      samples[i] += wave(phase += advance, step) * (gain + slope * static_cast<float>(i));
  }
}

void AddTone(const Sound::Tone& tone, std::vector<float>& all) {
  // Behind the last tone the buffer needs a spare block, which Samples provides.
  float* const samples = all.data() + SamplesIn(tone.at);
  switch (tone.wave) {
    case Sound::Wave::Sine:
      return AddTone(tone, samples, [](std::uint32_t phase, float) { return Rounded(Triangle(phase)); });
    case Sound::Wave::Triangle:
      return AddTone(tone, samples, [](std::uint32_t phase, float) { return Triangle(phase); });
    case Sound::Wave::Noise:
      return AddTone(
          tone, samples, [random = Random(SamplesIn(tone.at)), noise = 0.f](std::uint32_t, float step) mutable {
            // Moves part of the way from the last value to a new random one. A lower pitch means
            // smaller moves and duller noise; from about 7019 hertz, which is 44100 / 2π, the
            // random value is taken as it is.
            return noise += (static_cast<float>(random.Fraction()) * 2 - 1 - noise) * std::min(step * full_turn, 1.f);
          });
  }
}

}  // namespace

void Describe(EnumNames<Sound::Wave>& names) {
  names(Sound::Wave::Sine, "Sine")(Sound::Wave::Triangle, "Triangle")(Sound::Wave::Noise, "Noise");
}

void Sound::Tone::Describe(Fields<Tone>& fields) {
  fields("wave", &Tone::wave)("at", &Tone::at)("length", &Tone::length)("attack", &Tone::attack);
  fields("pitch", &Tone::pitch)("endPitch", &Tone::end_pitch)("volume", &Tone::volume);
  fields("notes", &Tone::notes)("step", &Tone::step);
}

void Sound::Describe(Fields<Sound>& fields) {
  fields("tone", &Sound::tones_)("loopLength", &Sound::loop_length_);
}

void Sound::Complete() {
  // The list is emptied first, because SpellOut appends to the same vector.
  for (const Tone& tone : std::exchange(tones_, {})) SpellOut(tone, tones_);
  const auto is_pitch = [](float pitch) { return pitch >= 0 && pitch <= sample_rate / 2; };
  for (const Tone& tone : tones_) {
    // Written as a negation so that NaN, which fails every comparison here, is refused too.
    if (!(tone.at >= 0 && tone.length > 0 && tone.at + tone.length <= longest_seconds)) {
      throw std::invalid_argument(
          Format("A tone lies within the first {0} seconds, and has a length.", longest_seconds));
    }
    if (!is_pitch(tone.pitch) || !is_pitch(tone.end_pitch.value_or(0))) {
      throw std::invalid_argument(Format("A pitch lies between 0 and {0} hertz.", sample_rate / 2));
    }
  }
  if (loop_length_ && !(*loop_length_ >= 0.01f && *loop_length_ <= longest_seconds)) {
    throw std::invalid_argument(Format("A loop takes from 0.01 to {0} seconds.", longest_seconds));
  }
}

std::span<const float> Sound::Samples() const {
  if (!samples_.empty()) return samples_;
  std::size_t count = SamplesIn(loop_length_.value_or(0));
  // Rounds start and length separately, just as AddTone does, so that both agree on where a tone
  // ends.
  for (const Tone& tone : tones_) count = std::max(count, SamplesIn(tone.at) + SamplesIn(tone.length));
  samples_.resize(count + block_size);
  for (const Tone& tone : tones_) AddTone(tone, samples_);
  samples_.resize(count);
  if (loop_length_) {
    const std::size_t loop = SamplesIn(*loop_length_);
    // With a loop of 4 seconds, a tone from 3 to 4.5 has its last half second added to the first
    // half second of the loop. The count began at the loop length, so a shorter sound ends in
    // silence instead. The lower limit in Complete keeps the divisor above 0.
    for (std::size_t i = loop; i < count; ++i) samples_[i % loop] += samples_[i];
    samples_.resize(loop);
  }
  return samples_;
}

}  // namespace OrvikGames::Tamsic
