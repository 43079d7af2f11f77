#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

struct BattleReconnectModel;

// Puts the player back into a battle in which the game has ended.
class IBattleReconnectService {
 public:
  virtual ~IBattleReconnectService() = default;

  // For a prompt that leaves the choice to the player.
  virtual Observable<Shared<BattleReconnectModel>> CreateBattleReconnectModel() = 0;
  // Looks for one, and tells the configuration. It never fails.
  virtual Observable<Unit> RefreshBattlesInProgress() = 0;
  // Not if it is too long ago.
  virtual bool HasBattleInProgress() const = 0;
  // Goes to the main menu instead, if there is none.
  virtual void ReconnectToBattle() = 0;
};

}  // namespace OrvikGames::Tamsic
