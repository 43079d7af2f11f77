#pragma once

#include <string>

#include "engine/container/need.h"

#include "event_list_models.h"

namespace OrvikGames::Tamsic {

class CampaignSummaries;
class Clock;
class GameStateRepository;
class IConfigService;
class IGameLogger;
class LiveEventState;
class Missions;

// The events that have tiles on the page of events; seasons and the battle pass have places of their own.
class EventList final : public HasNeeds {
 public:
  // Now, then at each change of what there is. What becomes of an event is told by its tile.
  Observable<Shared<LiveEventScreenModel>> CreateLiveEventScreenModel();

 private:
  void Add(const Shared<const LiveEvent>& event, LiveEventScreenModel& screen);
  Observable<Shared<ExplorationSummaryModel>> CreateExplorationSummaryModel(const Shared<const LiveEvent>& event);
  EventSummary<CampaignSummaryModel> CampaignIn(const Shared<const LiveEvent>& event, std::optional<int> stage_index);

  Need<CampaignSummaries> campaigns_{this};
  Need<const Clock> clock_{this};
  Need<GameStateRepository> repository_{this};
  Need<IConfigService> config_{this};
  Need<IGameLogger> logger_{this};
  Need<LiveEventState> state_{this};
  Need<Missions> missions_{this};
};

}  // namespace OrvikGames::Tamsic
