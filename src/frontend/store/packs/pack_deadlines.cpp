/*
 * Finds, with each new profile, the nearest moment at which a slot, the kill pack or the timed
 * free pack is due, and has the next profile fetched then. That profile leads to the next deadline
 * in turn.
 */
#include "pack_deadlines.h"

#include <algorithm>
#include <optional>

#include "api/records/player_profile.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/types/constants.h"
#include "game/state/game_state_repository.h"
#include "game/state/next_profile.h"

namespace OrvikGames::Tamsic {

void PackDeadlines::OnInitialise() {
  repository_->PlayerProfile()
      .Subscribe([this](const Shared<const PlayerProfile>& profile) { FetchAfter(*profile); })
      .AddTo(subscriptions_);
}

void PackDeadlines::FetchAfter(const PlayerProfile& profile) {
  std::optional<Instant> next;
  const auto note = [now = clock_->Now(), &next](std::optional<Instant> deadline) {
    // A missing deadline compares as less than `now`, so it is skipped like a past one. The first
    // that passes is compared with itself, later ones with the earliest so far.
    if (deadline >= now) next = std::min(*deadline, next.value_or(*deadline));
  };
  for (const std::optional<GachaSlot>& slot : profile.gacha_slots) {
    if (slot && !slot->pack_id.empty()) note(slot->unlocks_at);
  }
  for (const char* const pack : {PackIds::kill, PackIds::timed_free}) note(profile.GetTimestamp(pack));
  next_profile_->FetchAt(next);
}

}  // namespace OrvikGames::Tamsic
