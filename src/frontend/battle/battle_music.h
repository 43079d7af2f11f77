#pragma once

#include <string>

#include "engine/container/need.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

class IAudioService;

enum class BattleAudioState { Idle, Default, Warlord, Win, Lose };

// Plays the music of the enemy's faction, as the battle goes. Without a faction it is silent.
class BattleMusic final {
 public:
  explicit BattleMusic(HasNeeds* owner) : audio_(owner) {}

  // The surroundings are there, with a sound of their own or none. Nothing is heard before that.
  void Start(const std::string& environment_audio_event);
  // It grows when the first warlord stands on the board, and stays so.
  void Follow(Faction enemy_faction, bool has_warlord);
  void End(bool has_won) { SetAudioState(faction_, has_won ? BattleAudioState::Win : BattleAudioState::Lose); }

 private:
  void SetAudioState(Faction faction, BattleAudioState state);

  Need<IAudioService> audio_;
  Faction faction_ = Faction::Invalid;
  BattleAudioState state_ = BattleAudioState::Idle;
  bool has_warlord_ = false;
};

}  // namespace OrvikGames::Tamsic
