#pragma once

#include "engine/scene/component_type.h"
#include "foundation/audio/i_audio_service.h"

namespace OrvikGames::Tamsic {

// Lets the controls and clips below it trigger events: onClick="TriggerAudioEvent(ui_button_click)".
class AudioTrigger final : public Component {
 public:
  static void Declare(ComponentRules& rules) { rules.Operation("TriggerAudioEvent", &AudioTrigger::TriggerAudioEvent); }

  void TriggerAudioEvent(std::string_view event_id) { audio_->TriggerEvent(event_id); }

 private:
  Need<IAudioService> audio_{this};
};

}  // namespace OrvikGames::Tamsic
