#include "gacha_service.h"

#include <algorithm>

#include "api/i_player_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/player_requests.h"
#include "engine/reactive/reactive.h"
#include "frontend/social/i_customisation_service.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Duration first_pause = 2s, longest_pause = 5min;

}  // namespace

Observable<Unit> GachaService::ClearPlayerEvents(const std::vector<std::string>& ids, bool refresh) {
  return Clear(ids, [=, this] { return refresh ? repository_->RefreshPlayerProfile() : Return(Unit()); });
}

Observable<Unit> GachaService::ClearPlayerEvent(const std::string& id, bool refresh) {
  return Clear({id}, [=, this] {
    return refresh ? WhenAll({customisations_->RefreshCustomisations(), repository_->RefreshPlayerProfile()})
                   : Return(Unit());
  });
}

Observable<Unit> GachaService::Clear(const std::vector<std::string>& ids, std::function<Observable<Unit>()> follow) {
  const std::string new_ids = TakeNew(ids);
  if (new_ids.empty()) return Return(Unit());
  const auto pause = std::make_shared<Duration>(first_pause);
  const auto wait = [pause](const std::exception_ptr&) {
    return Timer(std::exchange(*pause, std::min(*pause * 2, longest_pause)));
  };
  const auto tell = [=, this] { return api_->Player().ClearEvents({new_ids}); };
  return Defer(tell) | RetryAfter(wait) | FlatMap([follow](Unit) { return follow(); }) | PublishLast() |
         Connect(clearings_);
}

std::string GachaService::TakeNew(const std::vector<std::string>& ids) {
  std::string joined;
  for (const std::string& id : ids) {
    if (!id.empty() && asked_for_.insert(id).second) joined += joined.empty() ? id : ',' + id;
  }
  return joined;
}

}  // namespace OrvikGames::Tamsic
