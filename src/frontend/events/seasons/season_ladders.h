#pragma once

#include <vector>

#include "api/records/live_events.h"
#include "engine/container/need.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class ArenaScreens;
class Clock;
class EventBoards;
class EventRewards;
class EventRules;
class IDialogService;
class LiveEventRequests;
class LiveEventState;
struct LiveEventSeasonSaveData;
struct SeasonArenaModel;
struct SeasonArenaRows;
struct SeasonArenaStageModel;
struct SeasonScreenModel;

// The screen of a season: the ladder of its arenas, and all that can be learnt and claimed there.
class SeasonLadders final : public HasNeeds {
 public:
  // The next event may be null. What is open follows the changes of its event.
  void ShowSeasonScreen(const Shared<const LiveEvent>& event, const Shared<const LiveEvent>& next_event);
  Observable<Shared<SeasonScreenModel>> CreateSeasonScreenModel(const Shared<const LiveEvent>& event,
                                                                const Shared<const LiveEvent>& next_event);

 private:
  using Event = Shared<const LiveEvent>;
  using SaveData = Shared<const LiveEventSeasonSaveData>;

  std::vector<SeasonArenaRows> MakeRows(const Event& event);
  Shared<SeasonArenaModel> MakeArena(const Event& event, int index);
  Shared<SeasonArenaStageModel> MakeStage(const Event& event, const SeasonArenaModel& arena, int index);
  void SetCallbacks(const Event& event, const Event& next_event, const SaveData& save, SeasonScreenModel& model);
  void OpenInfo(const Event& event, int arena_index);

  Need<ArenaScreens> arenas_{this};
  Need<EventBoards> boards_{this};
  Need<EventRewards> rewards_{this};
  Need<EventRules> rules_{this};
  Need<IDialogService> dialogs_{this};
  Need<LiveEventRequests> requests_{this};
  Need<LiveEventState> state_{this};
  Need<const Clock> clock_{this};
};

}  // namespace OrvikGames::Tamsic
