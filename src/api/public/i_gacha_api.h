/*
 * Declares the calls that unlock a pack, skip its timer and open it.
 */
#pragma once

#include "api/records/items.h"
#include "api/records/player_events.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// The slots in which the player's packs unlock.
class IGachaApi {
 public:
  virtual ~IGachaApi() = default;

  virtual Observable<Unit> UnlockCardPack(const GachaUnlockCardPackRequest& request) = 0;
  virtual Observable<Unit> SkipUnlockTimer(const GachaSkipUnlockTimerRequest& request) = 0;
  // Yields an AwardItemsEvent, as IItemsApi::Buy does, while the two calls above only acknowledge.
  virtual Observable<AwardItemsEvent> OpenUserCardPack(const GachaOpenUserCardPackRequest& request) = 0;
};

}  // namespace OrvikGames::Tamsic
