#pragma once

#include <string>
#include <vector>

#include "engine/audio/sound.h"

namespace OrvikGames::Tamsic {

enum class AudioEventActionType {
  PlaySfx,
  PlayAmbience,  // without clips, the ambience fades out
  PlayMusic,     // the same
  StopSfx,       // those of the clips that loop, wait or vary their pitch
};

void Describe(EnumNames<AudioEventActionType>& names);

struct AudioEventAction {
  AudioEventActionType action_type = AudioEventActionType::PlaySfx;
  // One of them plays, by chance.
  std::vector<Shared<const Sound>> audio_clips;
  float volume = 1;
  bool looping = false;
  float delay = 0;  // in seconds
  bool modulate_pitch = false;

  static void Describe(Fields<AudioEventAction>& fields);
};

struct AudioEvent {
  std::string id;
  std::vector<AudioEventAction> actions;
  // Worked out by its mapping.
  int id_hash = 0;

  static void Describe(Fields<AudioEvent>& fields);
};

struct AudioEventMapping final : DataAsset<AudioEventMapping> {
  std::vector<AudioEvent> id_to_audio_event;

  static void Describe(Fields<AudioEventMapping>& fields);
  void Complete();

  // The first one with this hash, or null.
  const AudioEvent* GetAudioEventForId(int id) const;
};

}  // namespace OrvikGames::Tamsic
