#pragma once

#include "engine/container/need.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class IDialogService;
enum class BattlepassUpsellReason;
struct BattlepassProgressWidgetModel;

// The battle pass: its levels and rewards, and the offer of the tracks that are sold.
class BattlepassScreens final : public HasNeeds {
 public:
  void ShowBattlepassScreen();
  // How far the player is. As an entry it can be pressed.
  Observable<Shared<BattlepassProgressWidgetModel>> CreateBattlepassProgressWidget(bool is_entry);

  // Why the pass should be offered, if at all: now, then at each change.
  Observable<BattlepassUpsellReason> GetBattlepassUpsellReason();
  void ShowBattlepassUpsellPopup(BattlepassUpsellReason reason);

 private:
  Need<IDialogService> dialogs_{this};
};

}  // namespace OrvikGames::Tamsic
