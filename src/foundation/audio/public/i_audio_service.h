#pragma once

#include <string_view>

#include "engine/reactive/subject.h"

namespace OrvikGames::Tamsic {

// The number by which an event is looked up.
int HashAudioEventId(std::string_view name);

// The game never plays a sound itself. It says what has happened, such as "ui_button_click", and
// content/tables/audioEvents.xml says what is then heard.
class IAudioService {
 public:
  virtual ~IAudioService() = default;

  virtual void TriggerEvent(int event_id) = 0;
  void TriggerEvent(std::string_view name) { TriggerEvent(HashAudioEventId(name)); }
};

// The player's two switches. Whoever changes one publishes it here; nothing is replayed.
class IAudioSettingsService {
 public:
  virtual ~IAudioSettingsService() = default;

  virtual Subject<bool>& MusicEnabled() = 0;
  virtual Subject<bool>& SfxEnabled() = 0;
};

}  // namespace OrvikGames::Tamsic
