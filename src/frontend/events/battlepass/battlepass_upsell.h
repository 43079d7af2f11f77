#pragma once

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class Clock;
class EventRewards;
class GameStateRepository;
class IConfigService;
class IDialogService;
class IGameConfig;
class IStoreService;
class ITamsicApi;
class LiveEventState;
enum class BattlepassUpsellReason;
enum class DialogResult;
struct BattlepassConfiguration;
struct BattlepassProgress;
struct BattlepassUpsellPopupModel;

// Offers the track of the battle pass that is sold: when the player asks for it, and at the moments at which he may
// want it. The settings remember these, so that none is used too often.
class BattlepassUpsell final : public IDisposable, public HasNeeds {
 public:
  Observable<BattlepassUpsellReason> GetReason();
  void ShowPopup(BattlepassUpsellReason reason);
  // What the popup shows. Whoever hears it has been offered that.
  Observable<Shared<BattlepassUpsellPopupModel>> CreateBattlepassUpsellModel(BattlepassUpsellReason reason);

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  BattlepassUpsellReason Decide(const BattlepassProgress& progress, const BattlepassConfiguration& configuration,
                                int rank) const;
  void Remember(BattlepassUpsellReason reason, const BattlepassProgress& progress);
  void Report(BattlepassUpsellReason reason, DialogResult result, const BattlepassUpsellPopupModel* shown);

  Need<ITamsicApi> api_{this};
  Need<IConfigService> config_{this};
  Need<IDialogService> dialogs_{this};
  Need<IGameConfig> settings_{this};
  Need<IStoreService> store_{this};
  Need<EventRewards> rewards_{this};
  Need<GameStateRepository> repository_{this};
  Need<LiveEventState> state_{this};
  Need<const Clock> clock_{this};
  Subscriptions subscriptions_;
};

// Has the pass offered as if it were new.
void ForgetNewSeasonOffer(IGameConfig& settings);

}  // namespace OrvikGames::Tamsic
