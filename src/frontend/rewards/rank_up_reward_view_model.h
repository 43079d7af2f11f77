/*
 * Declares the pooled tile that shows one reward in the summary, and the pool that makes it drop
 * its downloaded pictures when it is put away.
 */
#pragma once

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"

#include "rank_up_reward_model.h"
#include "rank_up_reward_parts.h"

namespace OrvikGames::Tamsic {

// A tile of the summary that ends a rank-up: content/rewards/rankUpReward.xml.
class RankUpRewardViewModel final : public ViewModelOf<RankUpRewardModel>, public RankUpRewardParts {
 public:
  class Pool final : public CustomComponentMemoryPool<RankUpRewardViewModel> {
    // A tile in the pool is kept for later use, so without this it could hold on to pictures that
    // nobody sees.
    void OnDespawned(RankUpRewardViewModel& tile) override { tile.UnloadResources(); }
  };

  static void Describe(Fields<RankUpRewardViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> reward_label_, reward_amount_text_;
  Ref<SceneObject> reward_amount_layout_;
};

}  // namespace OrvikGames::Tamsic
