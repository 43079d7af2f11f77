/*
 * Plays, fades and stops sounds on sources that are all created in OnInitialise(). TriggerEvent()
 * looks up the event and hands its actions to CarryOut(), which picks the method for their type.
 * Those methods load clips and start fades, but a fade moves only in OnUpdate(), which also stops
 * a source that has faded to silence. Muting is separate: it sets the level of a whole mixer group
 * and does not touch the sources.
 */
#include "mixer_audio_service.h"

#include <algorithm>

#include "engine/audio/audio_mixer.h"
#include "engine/audio/audio_source.h"
#include "engine/random/random.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/audio/i_video_player.h"
#include "foundation/logging/i_game_logger.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr int sfx_managed_source_count = 10, music_source_count = 2;
constexpr Duration music_fade = 1s;
constexpr double least_pitch = 0.9, greatest_pitch = 1.1;

AudioSourceFader& TakeTurn(std::vector<AudioSourceFader>& faders, std::size_t& next) {
  // Gives the fader at next and moves next on, from the last place back to 0. Whether that fader
  // is busy is not asked: an eleventh managed effect takes over the source of the first.
  return faders[std::exchange(next, (next + 1) % faders.size())];
}

}  // namespace

void MixerAudioService::Describe(Fields<MixerAudioService>& fields) {
  fields("audioEventMapping", &MixerAudioService::audio_event_mapping_)("sfxLevel", &MixerAudioService::sfx_level_);
  fields("ambienceLevel", &MixerAudioService::ambience_level_)("musicLevel", &MixerAudioService::music_level_);
}

void MixerAudioService::OnInitialise() {
  sfx_one_shot_source_ = &AddSource(sfx_group);
  for (int i = 0; i < sfx_managed_source_count; ++i) sfx_managed_faders_.emplace_back(AddSource(sfx_group), *clock_);
  ambience_fader_.emplace(AddSource(ambience_group), *clock_);
  for (int i = 0; i < music_source_count; ++i) music_faders_.emplace_back(AddSource(music_group), *clock_);

  const auto is_music_on = [](bool enabled, bool ad_playing) { return enabled && !ad_playing; };
  MuteWhileOff(CombineLatest(settings_->MusicEnabled(), videos_->AdPlaying(), is_music_on), music_group, music_level_);
  // Ambience follows the switch for effects and, unlike the music, keeps its level during ads.
  MuteWhileOff(settings_->SfxEnabled(), ambience_group, ambience_level_);
  MuteWhileOff(settings_->SfxEnabled(), sfx_group, sfx_level_);
}

AudioSource& MixerAudioService::AddSource(std::string_view group) {
  AudioSource& source = Object().AddComponent<AudioSource>();
  source.SetGroup(std::string(group));
  return source;
}

// Until the first value comes the group counts as on, because the switches replay nothing to a new
// subscriber.
void MixerAudioService::MuteWhileOff(const Observable<bool>& is_on, std::string_view group, float unmuted_level) {
  // The lambda copies the level and the view of the name, not its text, so that text must outlive
  // the subscription. The constants of the class do.
  const auto set_level = [=, this](bool on) { mixer_->SetLevel(group, on ? unmuted_level : AudioMixer::silence); };
  (is_on | StartWith(true)).Subscribe(set_level).AddTo(Lifetime());
}

void MixerAudioService::OnUpdate() {
  for (AudioSourceFader& fader : sfx_managed_faders_) fader.Update();
  for (AudioSourceFader& fader : music_faders_) fader.Update();
  ambience_fader_->Update();
}

void MixerAudioService::TriggerEvent(int event_id) {
  const AudioEvent* const event = audio_event_mapping_ ? audio_event_mapping_->GetAudioEventForId(event_id) : nullptr;
  if (!event) return logger_->ErrorFormat("MixerAudioService.TriggerEvent - Event not found {0}.", event_id);
  if (event->actions.empty()) {
    logger_->WarningFormat(
        "MixerAudioService.TriggerEvent(): No actions set for audioEvent.name '{0}'. No audio will be heard as a "
        "result.",
        event->id);
  }
  // The order counts: StopSfx ahead of PlaySfx with the same clip spares the new sound.
  for (const AudioEventAction& action : event->actions) CarryOut(action);
}

void MixerAudioService::CarryOut(const AudioEventAction& action) {
  switch (action.action_type) {
    case AudioEventActionType::PlaySfx:
      return PlaySfx(action);
    case AudioEventActionType::PlayAmbience:
      return PlayAmbience(action);
    case AudioEventActionType::PlayMusic:
      return PlayMusic(action);
    case AudioEventActionType::StopSfx:
      return StopSfx(action);
  }
  // Only a value outside the enumerators gets here, since each case returns.
  logger_->ErrorFormat("MixerAudioService.TriggerEvent - Unhandled action type {0}.", action.action_type);
}

void MixerAudioService::PlaySfx(const AudioEventAction& action) {
  if (action.audio_clips.empty()) return;
  const bool waits = action.delay > 0;
  // Plain effects share one source. The others set looping, pitch or a delay on the source itself,
  // and so need one of their own.
  if (!action.looping && !waits && !action.modulate_pitch) {
    return sfx_one_shot_source_->PlayOneShot(random_->Pick(action.audio_clips), action.volume);
  }
  AudioSourceFader& fader = TakeTurn(sfx_managed_faders_, next_sfx_managed_index_);
  fader.Stop();  // what is left of a fade belongs to the sound before
  AudioSource& source = fader.Source();
  LoadClip(source, action);
  // A fraction of 0.25 gives a pitch of 0.95. Without variation the pitch goes back to 1, as the
  // source may still have that of an earlier sound.
  const double pitch = action.modulate_pitch ? std::lerp(least_pitch, greatest_pitch, random_->Fraction()) : 1;
  source.SetPitch(static_cast<float>(pitch));
  // FadeIn() plays at once, so a loop with a delay does without it and starts at its full volume.
  if (action.looping && !waits) return fader.FadeIn(action.volume);
  source.SetVolume(action.volume);
  source.PlayDelayed(FromSeconds(action.delay));
}

void MixerAudioService::PlayAmbience(const AudioEventAction& action) {
  if (action.audio_clips.empty()) return ambience_fader_->FadeOut();
  // The clip has to be in place before FadeIn() plays the source. There is one source for
  // ambience, so the old clip is cut off while the new one rises from silence.
  LoadClip(ambience_fader_->Source(), action);
  ambience_fader_->FadeIn(action.volume);
}

void MixerAudioService::PlayMusic(const AudioEventAction& action) {
  // This has to come before the new track starts, or the loop would fade that out as well. The old
  // track sinks on one source while the new one rises on the other, both for one second. A third
  // track within that second takes the first source back in the middle of its fade.
  for (AudioSourceFader& fader : music_faders_) {
    if (fader.Source().IsPlaying()) fader.FadeOut(music_fade);
  }
  if (action.audio_clips.empty()) return;
  AudioSourceFader& fader = TakeTurn(music_faders_, next_music_index_);
  LoadClip(fader.Source(), action);
  fader.FadeIn(action.volume, music_fade);
}

void MixerAudioService::StopSfx(const AudioEventAction& action) {
  // Effects on the one-shot source are out of reach here and play to their end. An action without
  // clips stops nothing.
  for (AudioSourceFader& fader : sfx_managed_faders_) {
    AudioSource& source = fader.Source();
    if (!source.IsPlaying() || std::ranges::count(action.audio_clips, source.GetClip()) == 0) continue;
    // Its delay may pass during a fade, and what was called off would be heard after all.
    source.IsWaiting() ? source.Stop() : fader.FadeOut();
  }
}

void MixerAudioService::LoadClip(AudioSource& source, const AudioEventAction& action) {
  // The list must not be empty here; the callers return early when it is.
  source.SetClip(random_->Pick(action.audio_clips));
  source.SetLoops(action.looping);
}

}  // namespace OrvikGames::Tamsic
