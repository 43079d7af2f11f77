#pragma once

#include "foundation/audio/i_audio_service.h"

namespace OrvikGames::Tamsic {

// For controls that sound by themselves.
struct Silence final : IAudioService {
  void TriggerEvent(int) override {}
};

}  // namespace OrvikGames::Tamsic
