#pragma once

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"
#include "frontend/rewards/reward_helper.h"
#include "frontend/rewards/reward_model.h"

namespace OrvikGames::Tamsic {

// The tile of a reward: content/rewards/rewardTile.xml. Lists take theirs from the pool; see PooledRows.
class RewardViewModel final : public ViewModelOf<RewardModel>, public RewardParts {
 public:
  class Pool final : public CustomComponentMemoryPool<RewardViewModel> {
    void OnDespawned(RewardViewModel& tile) override { tile.UnloadResources(); }
  };

  static void Describe(Fields<RewardViewModel>& fields);

 private:
  void OnModelChanged() override { RewardHelper::RewardLayout(*Model(), *this, Object()); }
};

}  // namespace OrvikGames::Tamsic
