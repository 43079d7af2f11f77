#pragma once

#include <string>

#include "engine/container/need.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class BattlepassUpsell;
class Clock;
class EventRewards;
class IConfigService;
class IDialogService;
class ITamsicApi;
class ITooltipService;
class LiveEventRequests;
class LiveEventState;
enum class BattlepassUpsellReason;
struct BattlepassConfiguration;
struct BattlepassProgress;
struct BattlepassProgressWidgetModel;
struct BattlepassScreenModel;

// The battle pass: its levels and rewards, and the offer of the tracks that are sold.
class BattlepassScreens final : public IDisposable, public HasNeeds {
 public:
  void ShowBattlepassScreen();
  Observable<Shared<BattlepassScreenModel>> CreateBattlepassScreenModel();
  // How far the player is. As an entry it can be pressed.
  Observable<Shared<BattlepassProgressWidgetModel>> CreateBattlepassProgressWidget(bool is_entry);

  // Why the pass should be offered, if at all: now, then at each change. What was offered, and how long ago, is asked
  // when somebody subscribes.
  Observable<BattlepassUpsellReason> GetBattlepassUpsellReason();
  void ShowBattlepassUpsellPopup(BattlepassUpsellReason reason);

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  // Without its rows.
  Shared<BattlepassScreenModel> MakeScreen(const BattlepassProgress& progress);
  Shared<BattlepassProgressWidgetModel> MakeWidget(const BattlepassProgress& progress,
                                                   const BattlepassConfiguration& configuration, int rank);
  void OnWidgetPressed(const BattlepassProgress& progress);
  void CollectWhatIsLeft(const BattlepassProgress& progress);
  void ShowInfo(const std::string& description);
  void ReportView();

  Need<ITamsicApi> api_{this};
  Need<IConfigService> config_{this};
  Need<IDialogService> dialogs_{this};
  Need<ITooltipService> tooltips_{this};
  Need<BattlepassUpsell> upsell_{this};
  Need<EventRewards> rewards_{this};
  Need<LiveEventRequests> requests_{this};
  Need<LiveEventState> state_{this};
  Need<const Clock> clock_{this};
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
