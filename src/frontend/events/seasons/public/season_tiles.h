#pragma once

#include <string_view>

#include "api/records/live_event_progress.h"
#include "api/records/live_events.h"
#include "engine/container/need.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class ArenaScreens;
class Clock;
class GameStateRepository;
class IConfigService;
class IDeckEditService;
class LiveEventRequests;
class LiveEventState;
class SeasonLadders;
struct SeasonSummaryModel;

// The way into the two seasons: a tile for each, which leads to its battles and to its ladder.
class SeasonTiles final : public HasNeeds {
 public:
  // Of what runs now: now, then at each change. Null while the configuration has no such seasons.
  Observable<Shared<SeasonSummaryModel>> CreateRankedSummaryModel();
  Observable<Shared<SeasonSummaryModel>> CreateTamsicSummaryModel();

 private:
  using Event = Shared<const LiveEvent>;
  using SaveData = Shared<const LiveEventSeasonSaveData>;
  struct Ranks;

  Observable<Shared<SeasonSummaryModel>> Follow(std::string_view switch_path, const Observable<Event>& current,
                                                const Observable<Event>& next);
  // Either may be null.
  Observable<Shared<SeasonSummaryModel>> CreateSeasonSummaryModel(const Event& event, const Event& next);
  Observable<Ranks> RanksFor(const Event& event) const;
  void SetCallbacks(const Event& event, const Event& next, const SaveData& save, SeasonSummaryModel& model);
  void GoToWar(const Event& event, LiveEvent::State state, bool is_played);

  Need<ArenaScreens> arenas_{this};
  Need<const Clock> clock_{this};
  Need<IConfigService> config_{this};
  Need<GameStateRepository> repository_{this};
  Need<IDeckEditService> deck_edit_{this};
  Need<LiveEventRequests> requests_{this};
  Need<LiveEventState> state_{this};
  Need<SeasonLadders> ladders_{this};
};

}  // namespace OrvikGames::Tamsic
