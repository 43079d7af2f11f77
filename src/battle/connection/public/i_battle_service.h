#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

struct BattleStartOptions;

// The connection to the server of a battle.
class IBattleService {
 public:
  virtual ~IBattleService() = default;

  // Those of the battle that is on the screen, otherwise none: now, then at each change.
  virtual Observable<Shared<Tamsic::BattleStartOptions>> BattleStartOptions() const = 0;
  // Of the latest state that has been shown: now, then at each change.
  virtual Observable<int> LatestBattleIndex() const = 0;
};

}  // namespace OrvikGames::Tamsic
