#include "frontend/store/packs/install.h"

#include "engine/scene/installation.h"

#include "award_reveals.h"
#include "gacha_rewards_view_model.h"
#include "gacha_service.h"

namespace OrvikGames::Tamsic {

void InstallPacks(Installation& game) {
  game.Single<AwardReveals>();
  game.Single<GachaService>().As<IGachaService>();
  game.Components<GachaRewardViewModel, GachaRewardsViewModel>();
  BindPool<GachaRewardViewModel::Pool>(game, "packs/reward", {.initial_size = 5});
}

}  // namespace OrvikGames::Tamsic
