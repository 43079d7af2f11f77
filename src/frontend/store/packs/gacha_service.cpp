/*
 * Plays out what a battle has won, one award after the other, and tells the backend which player
 * events the player has seen. Slots, free packs and deadlines are parts held by value: they get
 * their needs before use and are disposed of together with the running clearings. Both ways of
 * clearing lead to one: ids not asked for before are joined, sent again after each failure, and
 * then followed by the refresh the caller chose.
 */
#include "gacha_service.h"

#include <algorithm>

#include "api/i_player_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/player_events.h"
#include "api/records/player_requests.h"
#include "engine/container/container.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/types/constants.h"
#include "frontend/contracts/i_customisation_service.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Duration first_pause = 2s, longest_pause = 5min, rest_after_battle = 1s;

}  // namespace

// The container does not make these members, so their own needs are met here.
void GachaService::OnInitialise() {
  container_->Inject(slots_);
  container_->Inject(free_packs_);
  container_->Inject(deadlines_);
}

void GachaService::Dispose() {
  slots_.Dispose();
  free_packs_.Dispose();
  deadlines_.Dispose();
  clearings_.Dispose();
}

// --- What was won

// A battle that was not won brings no pack. A handler may go with its screen at any time, and nobody waits for one that
// has failed.
Routine GachaService::HandleReceiveBattleRewardsEvent(Shared<const ReceiveBattleRewardsEvent> event) {
  co_await WaitFor(rest_after_battle, ClockKind::Real);
  for (const auto& [pack_id, item] : event->awarded_items) {
    if (event->warlords_killed < 1 || item.quantity <= 0 || pack_id.empty() || !handlers_.award_gacha_pack) continue;
    // Each award runs as its own routine and is awaited, so packs, kills and XP follow each other
    // instead of overlapping.
    const RoutineHandle flight = routines_->StartRoutine(handlers_.award_gacha_pack(pack_id, item.slot));
    co_await flight;
  }
  const int kills = event->awarded_currency.ValueOr(CurrencyIds::kills, 0);
  if (handlers_.award_kills && kills > 0) {
    const RoutineHandle flight = routines_->StartRoutine(handlers_.award_kills(kills));
    co_await flight;
  }
  const int xp = event->battlepass_xp_awarded;
  if (handlers_.award_battlepass_xp && xp > 0) {
    const RoutineHandle flight = routines_->StartRoutine(handlers_.award_battlepass_xp(xp));
    co_await flight;
  }
}

// --- Events that were shown

Observable<Unit> GachaService::ClearPlayerEvents(const std::vector<std::string>& ids, bool refresh) {
  return Clear(ids, [=, this] { return refresh ? repository_->RefreshPlayerProfile() : Return(Unit()); });
}

Observable<Unit> GachaService::ClearPlayerEvent(const std::string& id, bool refresh) {
  return Clear({id}, [=, this] {
    // Unlike the clearing of several events, this one fetches the customisations too.
    return refresh ? WhenAll({customisations_->RefreshCustomisations(), repository_->RefreshPlayerProfile()})
                   : Return(Unit());
  });
}

Observable<Unit> GachaService::Clear(const std::vector<std::string>& ids, std::function<Observable<Unit>()> follow) {
  const std::string new_ids = TakeNew(ids);
  // With nothing new to clear, `follow` is not run either, even if a refresh was asked for.
  if (new_ids.empty()) return Return(Unit());
  const auto pause = std::make_shared<Duration>(first_pause);
  // Doubles the pause after each failure: 2 s, 4 s, 8 s and so on to 256 s, then 5 min each time.
  // The pause is shared, so copies of the lambda go on from the same value.
  const auto wait = [pause](const std::exception_ptr&) {
    return Timer(std::exchange(*pause, std::min(*pause * 2, longest_pause)));
  };
  const auto tell = [=, this] { return api_->Player().ClearEvents({new_ids}); };
  // The retry stands before `follow`, so a failed refresh does not send the ids again. Connecting
  // at once starts the request without a subscriber, and a caller who leaves does not stop it.
  return Defer(tell) | RetryAfter(wait) | FlatMap([follow](Unit) { return follow(); }) | PublishLast() |
         Connect(clearings_);
}

std::string GachaService::TakeNew(const std::vector<std::string>& ids) {
  std::string joined;
  for (const std::string& id : ids) {
    // An id counts as asked for before the request is sent. With nothing asked for yet, "a", "",
    // "b", "a" gives "a,b".
    if (!id.empty() && asked_for_.insert(id).second) joined += joined.empty() ? id : ',' + id;
  }
  return joined;
}

}  // namespace OrvikGames::Tamsic
