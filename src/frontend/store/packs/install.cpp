/*
 * Registers the services, models and views of the packs with the container, so that views get
 * their models by id and services are shared.
 */
#include "frontend/store/packs/install.h"

#include "engine/scene/installation.h"
#include "frontend/store/packs/gacha_pack_award_view_model.h"
#include "frontend/store/packs/gacha_slot_view_model.h"
#include "frontend/store/packs/kill_pack_view_model.h"

#include "award_reveals.h"
#include "free_pack_view_model.h"
#include "gacha_rewards_view_model.h"
#include "gacha_service.h"
#include "pack_opening.h"
#include "skip_timer_view_model.h"

namespace OrvikGames::Tamsic {

void InstallPacks(Installation& game) {
  // A single one serves both GachaService and PackRequests, which each need it.
  game.Single<AwardReveals>();
  game.Single<GachaService>().As<IGachaService>();
  game.Components<FreePackViewModel, GachaPackAwardViewModel, GachaSlotViewModel, KillPackViewModel,
                  SkipTimerViewModel>();
  for (int i = 0; i < 4; ++i) {
    // The index is captured by value, so each binding keeps its own: "GachaSlotItem0" to
    // "GachaSlotItem3" ask for slots 0 to 3.
    game.PerRequest([i](IGachaService& packs) { return packs.CreateGachaSlotModel(i); })
        .WithId(Format("GachaSlotItem{0}", i));
  }
  // Made per request, so each view that asks gets a stream of its own.
  game.PerRequest(&IGachaService::CreateKillPackModel).WithId("KillPack");
  game.PerRequest(&IGachaService::CreateFreePackModel).WithId("FreePack");
  game.PerRequest(&IGachaService::CreateAdFreePackModel).WithId("AdFreePack");
  game.Components<GachaRewardViewModel, GachaRewardsViewModel, PackOpening>();
  BindPool<GachaRewardViewModel::Pool>(game, "packs/reward", {.initial_size = 5});
}

}  // namespace OrvikGames::Tamsic
