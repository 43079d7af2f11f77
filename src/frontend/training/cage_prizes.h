#pragma once

#include <optional>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class EventRewards;
struct CageStanding;
struct RewardModel;

// What a victory in a cage gives, as its screens show it. None if that is nothing, or if there is no such battle.
std::optional<Observable<Shared<RewardModel>>> PrizeFor(const EventRewards& rewards, const CageStanding& cage,
                                                        int battle);

}  // namespace OrvikGames::Tamsic
