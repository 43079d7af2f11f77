/*
 * Registers the components that show rewards, cards, traits and rank-ups with the game, and binds
 * pools for the two kinds of view that are reused.
 */
#include "frontend/rewards/install.h"

#include "engine/scene/installation.h"
#include "frontend/rewards/card_viewer_helper.h"
#include "frontend/rewards/reward_view_model.h"
#include "frontend/rewards/trait_views.h"

#include "rank_up_reward_view_model.h"
#include "rank_up_view_model.h"

namespace OrvikGames::Tamsic {

void InstallRewards(Installation& game) {
  game.Components<CardViewerHelper, TraitText, TraitViewerHelper>();
  game.Components<RankUpRewardViewModel, RankUpViewModel, RewardViewModel>();
  // This pool is given an initial size of 4, while the one for reward tiles keeps the default.
  BindPool<RankUpRewardViewModel::Pool>(game, "rewards/rankUpReward", {.initial_size = 4});
  BindPool<RewardViewModel::Pool>(game, "rewards/rewardTile");
}

}  // namespace OrvikGames::Tamsic
