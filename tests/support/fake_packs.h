/*
 * Feeds pack models from three subjects to the code under test: the free pack, the one for a video
 * and the one for skulls. A test changes a pack by pushing a new model, and those who already
 * watch it are told. Slots, reveals and the clearing of events give empty answers.
 */
#pragma once

#include "engine/reactive/subject.h"
#include "engine/routines/routine.h"
#include "frontend/contracts/i_gacha_service.h"
#include "frontend/store/packs/gacha_models.h"

namespace OrvikGames::Tamsic {

// The packs that come again are in the state that the test says.
struct FakePacks : IGachaService {
  void SetBattleRewardHandlers(BattleRewardHandlers) override {}
  Routine RevealGachaPackContents(Shared<const AwardItemsEvent>) override { return {}; }
  Routine HandleReceiveBattleRewardsEvent(Shared<const ReceiveBattleRewardsEvent>) override { return {}; }
  Observable<Shared<GachaSlotModel>> CreateGachaSlotModel(int) override { return {}; }
  Observable<Shared<KillPackModel>> CreateKillPackModel() override { return for_skulls; }
  Observable<Shared<FreePackModel>> CreateFreePackModel() override { return free; }
  Observable<Shared<FreePackModel>> CreateAdFreePackModel() override { return for_video; }
  Observable<Unit> ClearPlayerEvents(const std::vector<std::string>&, bool) override { return {}; }
  Observable<Unit> ClearPlayerEvent(const std::string&, bool) override { return {}; }

  // Static, so that the fields below can use it for their first values and a test can build the
  // next one, such as an enabled pack in another state.
  static Shared<FreePackModel> Pack(FreePackState state, bool enabled) {
    return std::make_shared<FreePackModel>(FreePackModel{.state = state, .enabled = enabled});
  }

  BehaviourSubject<Shared<FreePackModel>> free{Pack(FreePackState::Locked, false)},
      for_video{Pack(FreePackState::Locked, false)};
  // Starts with a blank model, not null, so a watcher can read it at once.
  BehaviourSubject<Shared<KillPackModel>> for_skulls{std::make_shared<KillPackModel>()};
};

}  // namespace OrvikGames::Tamsic
