/*
 * Holds the settings of a source and hands its sounds to the mixer as voices. The mixer reads
 * volume, pitch, looping and group back in each frame, but a voice keeps the sound that it was
 * started with.
 */
#include "engine/audio/audio_source.h"

#include "engine/audio/audio_mixer.h"
#include "engine/audio/sound.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {
namespace {

// Unlike IsActiveAndEnabled(), this holds from the first awake on: others may play before this one's turn has come.
bool MayPlay(const Component& source) {
  return source.IsEnabled() && source.Object().IsActiveInHierarchy() && !source.IsGone();
}

}  // namespace

void AudioSource::Describe(Fields<AudioSource>& fields) {
  fields("clip", &AudioSource::clip_)("volume", &AudioSource::volume_)("pitch", &AudioSource::pitch_);
  fields("loop", &AudioSource::loops_)("group", &AudioSource::group_);
}

void AudioSource::Declare(ComponentRules& rules) {
  rules.Operation("PlaySound", &AudioSource::Play).Operation("StopSound", &AudioSource::Stop);
}

void AudioSource::PlayDelayed(Duration delay) {
  if (!MayPlay(*this)) return;
  // Replaces the voice of the clip, also one that still waits, and leaves one-shots alone. Without
  // a clip it just stops the old one.
  mixer_->Stop(*this, false);
  // The voice's own volume is 1 because the mixer multiplies it by that of the source. A negative
  // delay counts as none.
  if (clip_) mixer_->Start({this, clip_, false, 1, std::max(Seconds(delay), 0.0) * Sound::sample_rate});
}

void AudioSource::PlayOneShot(Shared<const Sound> sound, float volume) {
  if (sound && MayPlay(*this)) mixer_->Start({this, std::move(sound), true, volume, 0});
}

void AudioSource::Stop() {
  if (mixer_) mixer_->Stop(*this, true);
}

bool AudioSource::IsPlaying() const {
  return mixer_ && mixer_->IsPlaying(*this);
}

bool AudioSource::IsWaiting() const {
  return mixer_ && mixer_->IsWaiting(*this);
}

void AudioListener::OnInitialise() {
  // Nothing takes it out on destruction; the mixer drops dead references in its Release phase.
  mixer_->listeners_.push_back(this);
}

}  // namespace OrvikGames::Tamsic
