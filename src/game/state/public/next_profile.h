#pragma once

#include <optional>

#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class Clock;
class GameStateRepository;

// Fetches a new profile when the present one is out of date, because the backend has given something by then.
//
// Each feature has its own.
class NextProfile final : public IDisposable, public HasNeeds {
 public:
  // In place of the last moment. Without one, nothing is fetched.
  void FetchAt(std::optional<Instant> moment);

  void Dispose() override { next_fetch_.Dispose(); }

 private:
  void Fetch();

  Need<GameStateRepository> repository_{this};
  Need<const Clock> clock_{this};

  static constexpr Duration first_pause = 1s;

  // Grows while each new profile names a moment that is close, or these would be fetched without end.
  Duration pause_ = first_pause;
  SubscriptionSlot next_fetch_;
};

}  // namespace OrvikGames::Tamsic
