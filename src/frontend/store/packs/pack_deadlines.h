#pragma once

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class Clock;
class GameStateRepository;
class NextProfile;
struct PlayerProfile;

// Fetches a new profile whenever a pack has become ready.
class PackDeadlines final : public IDisposable, public HasNeeds {
 public:
  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void OnInitialise() override;
  void FetchAfter(const PlayerProfile& profile);

  Need<GameStateRepository> repository_{this};
  Need<NextProfile> next_profile_{this};
  Need<const Clock> clock_{this};

  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
