#pragma once

#include <span>
#include <vector>

#include "engine/scene/component.h"
#include "foundation/audio/i_audio_service.h"

#include "audio_event.h"
#include "audio_source_fader.h"

namespace OrvikGames::Tamsic {

class AudioMixer;
class IGameLogger;
class IVideoPlayer;
class Random;

// Carries out audio events on a fixed set of sources, and mutes them as the player's switches and playing ads demand.
class MixerAudioService final : public Component, public IAudioService {
 public:
  // The groups of the mixer.
  static constexpr std::string_view sfx_group = "SfxVolume";
  static constexpr std::string_view ambience_group = "AmbienceVolume";
  static constexpr std::string_view music_group = "MusicVolume";

  using IAudioService::TriggerEvent;

  static void Describe(Fields<MixerAudioService>& fields);

  void TriggerEvent(int event_id) override;

 private:
  void OnInitialise() override;
  void OnUpdate() override;

  AudioSource& AddSource(std::string_view group);
  void MuteWhileOff(const Observable<bool>& is_on, std::string_view group, float unmuted_level);

  void CarryOut(const AudioEventAction& action);
  void PlaySfx(const AudioEventAction& action);
  void PlayAmbience(const AudioEventAction& action);
  void PlayMusic(const AudioEventAction& action);
  void StopSfx(const AudioEventAction& action);
  void LoadClip(AudioSource& source, const AudioEventAction& action);

  Shared<const AudioEventMapping> audio_event_mapping_;
  // In decibels, while they are not muted.
  float sfx_level_ = 0, ambience_level_ = 0, music_level_ = 0;

  Need<IGameLogger> logger_{this};
  Need<AudioMixer> mixer_{this};
  Need<Random> random_{this};
  Need<IAudioSettingsService> settings_{this};
  Need<IVideoPlayer> videos_{this};
  Need<const Clock> clock_{this};

  AudioSource* sfx_one_shot_source_ = nullptr;
  // The sources for effects that loop, wait or vary their pitch take turns; so do the two for music, so that one track
  // can fade into the next.
  std::vector<AudioSourceFader> sfx_managed_faders_, music_faders_;
  std::size_t next_sfx_managed_index_ = 0, next_music_index_ = 0;
  std::optional<AudioSourceFader> ambience_fader_;
};

}  // namespace OrvikGames::Tamsic
