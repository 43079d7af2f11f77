/*
 * Refreshes the player's profile at a given moment, and spaces the fetches out when such moments
 * follow closely on each other.
 */
#include "game/state/next_profile.h"

#include <algorithm>

#include "engine/loop/clock.h"
#include "foundation/helpers/look_until.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Duration longest_pause = 5min;

}  // namespace

void NextProfile::FetchAt(std::optional<Instant> moment) {
  const Instant now = clock_->Now();
  // No moment, or one over 5 min away, resets the pause.
  if (!moment || *moment - now > longest_pause) pause_ = first_pause;
  next_fetch_.Clear();
  // With pause_ at 4 s, a moment 1 s away or already past is fetched after 4 s, and Fetch then
  // doubles the pause to 8 s.
  if (moment) next_fetch_.SubscribeTo(When(std::max(*moment, now + pause_), *clock_), [this] { Fetch(); });
}

void NextProfile::Fetch() {
  pause_ = std::min(pause_ * 2, longest_pause);
  repository_->RefreshPlayerProfile();
}

}  // namespace OrvikGames::Tamsic
