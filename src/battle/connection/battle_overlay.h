#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class Json;
struct BattleStartOptions;

// The layer of the configuration that leads the menu back to where the last battle was begun. It holds until the
// player's rank changes, which has something else to show.
Observable<Shared<const Json>> BattleOverlay(const Observable<Shared<BattleStartOptions>>& battles,
                                             const Observable<int>& ranks);

}  // namespace OrvikGames::Tamsic
