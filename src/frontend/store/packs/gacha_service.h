#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "engine/container/need.h"
#include "frontend/contracts/i_gacha_service.h"

#include "award_reveals.h"
#include "free_packs.h"
#include "pack_deadlines.h"
#include "pack_slots.h"

namespace OrvikGames::Tamsic {

class Container;
class GameStateRepository;
class ICustomisationService;
class IRoutineRunner;
class ITamsicApi;

class GachaService final : public IGachaService, public IDisposable, public HasNeeds {
 public:
  void SetBattleRewardHandlers(BattleRewardHandlers handlers) override { handlers_ = std::move(handlers); }
  Routine RevealGachaPackContents(Shared<const AwardItemsEvent> event) override {
    return reveals_->Reveal(std::move(event));
  }
  Routine HandleReceiveBattleRewardsEvent(Shared<const ReceiveBattleRewardsEvent> event) override;

  Observable<Shared<GachaSlotModel>> CreateGachaSlotModel(int slot_index) override {
    return slots_.CreateModel(slot_index);
  }
  Observable<Shared<KillPackModel>> CreateKillPackModel() override { return free_packs_.CreateKillPackModel(); }
  Observable<Shared<FreePackModel>> CreateFreePackModel() override { return free_packs_.CreateFreePackModel(); }
  Observable<Shared<FreePackModel>> CreateAdFreePackModel() override { return free_packs_.CreateAdFreePackModel(); }

  Observable<Unit> ClearPlayerEvents(const std::vector<std::string>& ids, bool refresh) override;
  Observable<Unit> ClearPlayerEvent(const std::string& id, bool refresh) override;

  void Dispose() override;

 private:
  void OnInitialise() override;

  // Those that nobody has asked to clear before, with commas between.
  std::string TakeNew(const std::vector<std::string>& ids);
  // Tells the backend, as often as it takes, and then goes on with `follow`.
  Observable<Unit> Clear(const std::vector<std::string>& ids, std::function<Observable<Unit>()> follow);

  Need<Container> container_{this};
  Need<AwardReveals> reveals_{this};
  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<ICustomisationService> customisations_{this};
  Need<IRoutineRunner> routines_{this};

  PackSlots slots_;
  FreePacks free_packs_;
  PackDeadlines deadlines_;
  BattleRewardHandlers handlers_;

  // Every new profile has its events cleared, and each clearing brings a new profile. That ends because no event is
  // cleared twice, even if profiles go on listing it.
  std::set<std::string> asked_for_;
  // They go on when the menu closes, or the events would come again.
  Subscriptions clearings_;
};

}  // namespace OrvikGames::Tamsic
