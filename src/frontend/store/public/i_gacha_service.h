#pragma once

#include <string>
#include <vector>

#include "engine/reactive/observable.h"
#include "engine/routines/routine.h"

namespace OrvikGames::Tamsic {

struct AwardItemsEvent;
struct ReceiveBattleRewardsEvent;

// Packs, and what comes out of them.
class IGachaService {
 public:
  virtual ~IGachaService() = default;

  // These end when the player has seen it all.
  virtual Routine RevealGachaPackContents(Shared<const AwardItemsEvent> event) = 0;
  virtual Routine HandleReceiveBattleRewardsEvent(Shared<const ReceiveBattleRewardsEvent> event) = 0;

  // Tells the backend that the player has seen these events of the profile; with `refresh`, fetches what they may have
  // changed. It is told once of each, whether or not anybody subscribes, and if need be again and again until it has
  // heard. Yields when that is done, so do not let the player wait for it.
  virtual Observable<Unit> ClearPlayerEvents(const std::vector<std::string>& ids, bool refresh) = 0;
  virtual Observable<Unit> ClearPlayerEvent(const std::string& id, bool refresh) = 0;
};

}  // namespace OrvikGames::Tamsic
