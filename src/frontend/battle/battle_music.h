#pragma once

#include <string_view>

#include "engine/container/need.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

class IAudioService;

// Plays the music of the enemy's faction, as the battle goes. Without a faction it is silent.
class BattleMusic final {
 public:
  explicit BattleMusic(HasNeeds* owner) : audio_(owner) {}

  // It grows when the first warlord stands on the board, and stays so.
  void Begin(Faction enemy_faction, bool has_warlord);
  void End(bool has_won) { Play(has_won ? "battle_win" : "battle_lose"); }

 private:
  void Play(std::string_view piece);

  Need<IAudioService> audio_;
  Faction faction_ = Faction::Invalid;
  bool has_warlord_ = false;
};

}  // namespace OrvikGames::Tamsic
