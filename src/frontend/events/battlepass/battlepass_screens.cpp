#include "frontend/events/battlepass/battlepass_screens.h"

#include "engine/reactive/reactive.h"
#include "game/settings/persistent_game_config.h"

namespace OrvikGames::Tamsic {

void BattlepassScreens::ShowBattlepassScreen() {}

Observable<Shared<BattlepassProgressWidgetModel>> BattlepassScreens::CreateBattlepassProgressWidget(bool) {
  return {};
}

Observable<BattlepassUpsellReason> BattlepassScreens::GetBattlepassUpsellReason() {
  return Return(BattlepassUpsellReason::None);
}

void BattlepassScreens::ShowBattlepassUpsellPopup(BattlepassUpsellReason) {}

}  // namespace OrvikGames::Tamsic
