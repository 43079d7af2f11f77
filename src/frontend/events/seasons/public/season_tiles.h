#pragma once

#include "api/records/live_events.h"
#include "engine/container/need.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class LiveEventState;
struct SeasonSummaryModel;

// The way into the two seasons: a tile for each, which leads to its battles and to its ladder.
class SeasonTiles final : public HasNeeds {
 public:
  // Of what runs now: now, then at each change.
  Observable<Shared<SeasonSummaryModel>> CreateRankedSummaryModel();
  Observable<Shared<SeasonSummaryModel>> CreateTamsicSummaryModel();

 private:
  Need<LiveEventState> state_{this};
};

}  // namespace OrvikGames::Tamsic
