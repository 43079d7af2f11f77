#include "remote_config_service.h"

#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"
#include "foundation/requests/request_operators.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Duration patience_with_config = 5s;

}  // namespace

// What was told before holds until then, or the player would lose all that is switched on there.
Observable<Unit> RemoteConfigService::UpdateRemoteConfig() {
  return Defer([this] {
    const auto tried = std::make_shared<LastValueSubject<Unit>>();
    const auto go_on = [tried] { tried->Yield({}); };
    const auto keep = [this](const Shared<const Json>& layer) { layer_.OnNext(layer); };
    fetch_.SubscribeTo(api_->GetRemoteConfig() | DoOnError([go_on](const std::exception_ptr&) { go_on(); }) |
                       RetryQuietly() | Do(keep) | Finally(go_on));
    return Merge(Observable<Unit>(*tried), Timer(patience_with_config)) | First();
  });
}

}  // namespace OrvikGames::Tamsic
