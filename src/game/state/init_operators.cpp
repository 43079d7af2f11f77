/*
 * Offers two operators for the start of the game: one checks that the needed data has been loaded,
 * the other slows an init stage down for debugging.
 */
#include "game/state/init_operators.h"

#include <algorithm>

#include "engine/container/container.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/object_helpers.h"
#include "foundation/requests/request_exception.h"
#include "foundation/requests/request_operators.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {

OnlyWhenInitComplete::OnlyWhenInitComplete(const SceneObject& object, InitFlags flags, WhenIncomplete when) {
  const auto require = [flags](InitFlags current) {
    if (!HasAll(current, flags)) throw RequestException("Init not complete.", "init_not_complete");
    return Unit();
  };
  // First() takes the state as it stands, so missing data fails the check at once, whereas
  // WhenInitComplete would wait for it.
  const auto check = GetContainer(object).Resolve<GameStateRepository>()->InitState() | First() | Map(require);
  // Report sends the failure to the error service; otherwise it is dropped silently.
  permit_ = when == WhenIncomplete::Report ? check | UseErrorService(object)
                                           : check | Catch([](const std::exception_ptr&) {});
}

AnyOperator WithDebugInitDelay(const IGameConfig& game_config, InitFlags stage) {
  const PersistentGameConfig& config = game_config.Current();
  const auto entry = std::ranges::find(config.init_delays, static_cast<int>(stage), &InitDelayConfig::stage);
  // A delay counts only in debug mode and above zero, in whole seconds.
  if (config.debug_enabled && entry != config.init_delays.end() && entry->delay > 0) {
    return Delay(std::chrono::seconds(entry->delay));
  }
  // Hands back the source itself, so the chain runs on unchanged.
  return AnyOperator([](const Shared<SourceCore>& source, BoxValue) { return source; });
}

}  // namespace OrvikGames::Tamsic
