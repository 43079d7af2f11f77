#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

struct PlayerChangeResponse;

// Hears from the backend what changes about the player: their profile, their inboxes, their clan and its chat.
class IPlayerChangesService : public IDisposable {
 public:
  // The latest change, if there was one, then each new one. All have a payload, and a type that this client knows.
  virtual Observable<Shared<const PlayerChangeResponse>> PlayerChangeObservable() const = 0;
  // Some changes may have been missed: whoever polls is to fetch anew what they tell of. It polls on meanwhile.
  virtual Observable<Unit> ChangesMissed() const = 0;
  // Finds out where the feed stands, so that it goes on from there. Polling pauses from the call until that is known,
  // or has been given up. It never fails.
  virtual Observable<Unit> PrecacheLatestOffset() = 0;
  // It polls while the configuration allows, whatever fails.
  virtual void StartPolling() = 0;
  virtual void StopPolling() = 0;
};

}  // namespace OrvikGames::Tamsic
