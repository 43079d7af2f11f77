#include "frontend/menu/install.h"

#include "engine/scene/installation.h"

#include "allow_notifications_ios_view_model.h"
#include "code_entry_view_model.h"
#include "rate_app_controller.h"
#include "rate_app_view_model.h"
#include "stat_bar_view_model.h"
#include "top_bar_service.h"
#include "top_bar_view_model.h"
#include "ui_location_service.h"
#include "xp_reward_view_model.h"

namespace OrvikGames::Tamsic {

void InstallMenu(Installation& game) {
  game.Components<AllowNotificationsIosViewModel, CodeEntryViewModel, RateAppController, RateAppViewModel>();
  game.Components<StatBarViewModel, TopBarViewModel, XPRewardViewModel>();
  game.Single<TopBarService>().As<ITopBarService>();
  game.PerRequest(&ITopBarService::CreateTopBarModel).WithId("TopBar");
  game.Single<UILocationService>().As<IUILocationService>();
}

}  // namespace OrvikGames::Tamsic
