/*
 * Mixes the voices that sources start into one channel. Start() adds a voice, and the Release
 * phase drops the ended ones and has Follow() fetch gain, pitch and looping from the source. Time
 * passes for voices either in Render() or, without a device, in the Events phase. The mutex guards
 * `voices_`, which Render() shares with the main loop; Render() touches neither levels nor
 * listeners.
 */
#include "engine/audio/audio_mixer.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/audio_source.h"
#include "engine/audio/sound.h"
#include "engine/loop/main_loop.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr float least_pitch = 0.01f, greatest_pitch = 16;

}  // namespace

bool AudioMixer::Voice::HasEnded() const {
  // True at once for a sound without samples, even if it loops.
  return cursor >= static_cast<double>(own.size());
}

void AudioMixer::Voice::Skip(double samples) {
  // The delay is used up first, and the rest moves the cursor by the pitch: 300 samples with a
  // delay of 100 and pitch 2 move it by 400.
  const double waited = std::min(delay, samples);
  delay -= waited;
  cursor += (samples - waited) * pitch;
  // One skip may pass several rounds: 2500 in a sound of 1000 samples becomes 500.
  if (loops && HasEnded() && !own.empty()) cursor = std::fmod(cursor, own.size());
}

void AudioMixer::Voice::AddTo(std::span<float> samples) {
  for (std::size_t i = 0; i < samples.size() && !HasEnded(); ++i) {
    if (delay <= 0) {
      const auto at = static_cast<std::size_t>(cursor);
      // The neighbour to blend with: at cursor 2.25 the result is a quarter of the way from sample
      // 2 to sample 3. After the last sample comes the first again, or silence.
      const float next = at + 1 < own.size() ? own[at + 1] : loops ? own.front() : 0;
      const float glided = Lerp(last_gain, gain, static_cast<float>(i) / static_cast<float>(samples.size()));
      samples[i] += Lerp(own[at], next, static_cast<float>(cursor - static_cast<double>(at))) * glided;
    }
    Skip(1);
  }
  last_gain = gain;
}

AudioMixer::AudioMixer(MainLoop& loop) {
  subscriptions_.Add(loop.On(FramePhase::Events, [this, &clock = loop.Clock()] {
    // Render() moves the voices then, and they would run ahead if this did too.
    if (has_device_) return;
    const std::lock_guard lock(mutex_);
    for (Voice& voice : voices_) voice.Skip(clock.FrameSeconds(ClockKind::Real) * Sound::sample_rate);
  }));
  subscriptions_.Add(loop.On(FramePhase::Release, [this] {
    std::erase_if(listeners_, [](const Ref<AudioListener>& listener) { return !listener; });
    // Sounds are freed here, never on the thread of the device.
    const std::lock_guard lock(mutex_);
    std::erase_if(voices_, [](const Voice& voice) { return voice.HasEnded(); });
    // Follow() needs a living source. AudioSource sees to that by stopping its voices, one-shots
    // included, when it is destroyed.
    for (Voice& voice : voices_) Follow(voice);
  }));
}

float AudioMixer::Level(std::string_view group) const {
  const auto level = levels_.find(group);
  return level == levels_.end() ? 0 : level->second;
}

void AudioMixer::SetLevel(std::string_view group, float decibels) {
  levels_[std::string(group)] = decibels;
}

std::vector<std::string> AudioMixer::Playing() const {
  const std::lock_guard lock(mutex_);
  std::vector<std::string> names;
  for (const Voice& voice : voices_) {
    if (!voice.HasEnded()) names.push_back(voice.sound->name);
  }
  return names;
}

Subscription AudioMixer::ConnectDevice() {
  has_device_ = true;
  return Subscription([this] { has_device_ = false; });
}

void AudioMixer::Render(std::span<float> samples) {
  std::ranges::fill(samples, 0.f);
  {
    const std::lock_guard lock(mutex_);
    for (Voice& voice : voices_) voice.AddTo(samples);
  }
  for (float& sample : samples) sample = std::clamp(sample, -1.f, 1.f);
}

void AudioMixer::Start(Voice voice) {
  voice.own = voice.sound->Samples();
  Follow(voice);
  // Starts at full gain, or the glide would fade in the first samples from 0.
  voice.last_gain = voice.gain;
  const std::lock_guard lock(mutex_);
  voices_.push_back(std::move(voice));
}

void AudioMixer::Stop(const AudioSource& source, bool one_shots_too) {
  const std::lock_guard lock(mutex_);
  std::erase_if(voices_,
                [&](const Voice& v) { return v.source.Get() == &source && (one_shots_too || !v.is_one_shot); });
}

bool AudioMixer::IsPlaying(const AudioSource& source) const {
  const std::lock_guard lock(mutex_);
  // An ended voice stays in the list until the Release phase, so being listed is not enough.
  return std::ranges::any_of(voices_, [&](const Voice& v) { return v.source.Get() == &source && !v.HasEnded(); });
}

bool AudioMixer::IsWaiting(const AudioSource& source) const {
  const std::lock_guard lock(mutex_);
  return std::ranges::any_of(voices_, [&](const Voice& v) { return v.source.Get() == &source && v.delay > 0; });
}

void AudioMixer::Follow(Voice& voice) const {
  const AudioSource& source = *voice.source;
  // Decibels add up where factors multiply: -20 for the master and -20 for the group make 0.01.
  // The master group itself counts once.
  const float decibels = Level(master) + (source.Group() == master ? 0 : Level(source.Group()));
  const float gain = voice.volume * source.Volume() * std::pow(10.f, decibels / 20);
  // `silence` gives 10 to the power of -50, which is 0 as a float. Infinite, NaN and subnormal
  // gains become 0 as well.
  voice.gain = IsHeard(source) && std::isnormal(gain) ? gain : 0;
  // The cursor must go forward, or a voice would not end; NaN fails the comparison and gets the
  // least pitch.
  voice.pitch = source.Pitch() > least_pitch ? std::min(source.Pitch(), greatest_pitch) : least_pitch;
  voice.loops = source.Loops() && !voice.is_one_shot;
}

bool AudioMixer::IsHeard(const AudioSource& source) const {
  bool has_listener = false;
  for (const Ref<AudioListener>& listener : listeners_) {
    if (!listener || listener->Object().GetScene() != source.Object().GetScene()) continue;
    if (listener->IsActiveAndEnabled()) return true;
    has_listener = true;
  }
  return !has_listener;
}

}  // namespace OrvikGames::Tamsic
