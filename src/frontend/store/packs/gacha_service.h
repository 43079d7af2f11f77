#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "engine/container/need.h"
#include "frontend/store/packs/i_gacha_service.h"

#include "award_reveals.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class ICustomisationService;
class ITamsicApi;

class GachaService final : public IGachaService, public IDisposable, public HasNeeds {
 public:
  void SetBattleRewardHandlers(BattleRewardHandlers) override {}
  Observable<Shared<GachaSlotModel>> CreateGachaSlotModel(int) override { return {}; }
  Observable<Shared<KillPackModel>> CreateKillPackModel() override { return {}; }
  Observable<Shared<FreePackModel>> CreateFreePackModel() override { return {}; }
  Observable<Shared<FreePackModel>> CreateAdFreePackModel() override { return {}; }
  Routine RevealGachaPackContents(Shared<const AwardItemsEvent> event) override {
    return reveals_->Reveal(std::move(event));
  }
  Routine HandleReceiveBattleRewardsEvent(Shared<const ReceiveBattleRewardsEvent>) override { return {}; }

  Observable<Unit> ClearPlayerEvents(const std::vector<std::string>& ids, bool refresh) override;
  Observable<Unit> ClearPlayerEvent(const std::string& id, bool refresh) override;

  void Dispose() override { clearings_.Dispose(); }

 private:
  // Those that nobody has asked to clear before, with commas between.
  std::string TakeNew(const std::vector<std::string>& ids);
  // Tells the backend, as often as it takes, and then goes on with `follow`.
  Observable<Unit> Clear(const std::vector<std::string>& ids, std::function<Observable<Unit>()> follow);

  Need<AwardReveals> reveals_{this};
  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<ICustomisationService> customisations_{this};

  // Every new profile has its events cleared, and each clearing brings a new profile. That ends because no event is
  // cleared twice, even if profiles go on listing it.
  std::set<std::string> asked_for_;
  // They go on when the menu closes, or the events would come again.
  Subscriptions clearings_;
};

}  // namespace OrvikGames::Tamsic
