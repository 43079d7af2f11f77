#pragma once

#include "foundation/audio/i_audio_service.h"
#include "startup/types/init_flags.h"

namespace OrvikGames::Tamsic {

class IGameConfig;

// What the client knows of the game, each kind as a stream that begins with the present value.
class GameStateRepository final : public IAudioSettingsService, public IDisposable {
 public:
  void Initialise(IGameConfig& game_config);

  Observable<InitFlags> InitState() const { return init_state_; }
  // Adds to those that are set.
  void SetInitFlags(InitFlags flags) { init_state_.OnNext(init_state_.Value() | flags); }

  // What is published here is saved at once.
  Subject<bool>& MusicEnabled() override { return music_enabled_; }
  Subject<bool>& SfxEnabled() override { return sfx_enabled_; }

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  BehaviourSubject<InitFlags> init_state_{InitFlags::None};
  Subject<bool> music_enabled_, sfx_enabled_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
