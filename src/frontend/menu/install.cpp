#include "frontend/menu/install.h"

#include "engine/scene/installation.h"

#include "allow_notifications_ios_view_model.h"
#include "code_entry_view_model.h"
#include "debug_aids.h"
#include "frontend_event_pump.h"
#include "rate_app_controller.h"
#include "rate_app_view_model.h"
#include "ui_location_service.h"

namespace OrvikGames::Tamsic {

void InstallMenu(Installation& game) {
  game.Components<AllowNotificationsIosViewModel, CodeEntryViewModel, RateAppController, RateAppViewModel>();
  game.Components<DebugPanel, DebugPanelKey, DebugWatermark, FrontendEventPump>();
  game.Single<UILocationService>().As<IUILocationService>();
}

}  // namespace OrvikGames::Tamsic
