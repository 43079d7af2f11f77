#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

struct PlayerProfile;

// The first profile of a launch, and the services that have to know whose it is.
class IPlayerProfileCache {
 public:
  virtual ~IPlayerProfileCache() = default;

  virtual Observable<Shared<PlayerProfile>> FetchPlayerProfile() = 0;
  // Only the first call counts, unless it is a refresh, as after a change of accounts.
  virtual void InitialiseServices(const PlayerProfile& profile, bool refresh) = 0;
};

}  // namespace OrvikGames::Tamsic
