#include "remote_config_service.h"

#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"
#include "foundation/requests/i_error_service.h"

namespace OrvikGames::Tamsic {

// Each visit to the menu asks anew. If that fails, what was told before still holds, or the player would lose all that
// is switched on there.
Observable<Unit> RemoteConfigService::UpdateRemoteConfig() {
  const auto go_on = [this](const std::exception_ptr& error) {
    errors_->ReportException(error);
    const Shared<const Json> present = layer_.Value();
    return Return(present ? present : std::make_shared<const Json>(Json::Object()));
  };
  return api_->GetRemoteConfig() | Catch(go_on) |
         Do([this](const Shared<const Json>& layer) { layer_.OnNext(layer); }) | ToUnit();
}

}  // namespace OrvikGames::Tamsic
