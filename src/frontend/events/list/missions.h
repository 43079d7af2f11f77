#pragma once

#include "engine/container/need.h"

#include "mission_models.h"

namespace OrvikGames::Tamsic {

class Clock;
class EventRewards;
class IDialogService;
class LiveEventRequests;
class LiveEventState;

// Missions run beside the campaigns: a score climbs through tiers, each of which has a reward.
class Missions final : public HasNeeds {
 public:
  // Each tells how it stands now, then at each change.
  Observable<Shared<MissionSummaryModel>> CreateMissionSummaryModel(const Shared<const LiveEvent>& live_event);
  Observable<Shared<MissionScreenModel>> CreateMissionScreenModel(const Shared<const LiveEvent>& live_event);

 private:
  // None is claimed.
  std::vector<MissionRewardModel> TiersOf(const Mission& mission) const;
  void OnClicked(const Shared<const LiveEvent>& live_event, const MissionSummaryModel& mission);

  Need<const Clock> clock_{this};
  Need<EventRewards> rewards_{this};
  Need<IDialogService> dialogs_{this};
  Need<LiveEventRequests> requests_{this};
  Need<LiveEventState> state_{this};
};

}  // namespace OrvikGames::Tamsic
