#pragma once

#include "engine/reactive/observable.h"
#include "engine/routines/routine.h"

namespace OrvikGames::Tamsic {

struct TopBarModel;

class ITopBarService {
 public:
  virtual ~ITopBarService() = default;

  virtual Observable<Shared<TopBarModel>> CreateTopBarModel() = 0;
  // Flies the experience that was won into the top bar, and ends when that has counted up.
  virtual Routine XPRewardAnimStart(int xp_reward) = 0;
};

}  // namespace OrvikGames::Tamsic
