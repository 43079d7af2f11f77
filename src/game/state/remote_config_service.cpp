#include "remote_config_service.h"

#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"
#include "foundation/requests/i_error_service.h"

namespace OrvikGames::Tamsic {

Observable<Unit> RemoteConfigService::UpdateRemoteConfig() {
  const auto do_without = [this](const std::exception_ptr& error) {
    errors_->ReportException(error);
    return Return(std::make_shared<const Json>(Json::Object()));
  };
  return api_->GetRemoteConfig() | Catch(do_without) |
         Do([this](const Shared<const Json>& layer) { layer_.OnNext(layer); }) | ToUnit();
}

}  // namespace OrvikGames::Tamsic
