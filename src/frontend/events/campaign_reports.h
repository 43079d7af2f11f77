#pragma once

#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "engine/routines/routine.h"

namespace OrvikGames::Tamsic {

class EventRewards;
class GameStateRepository;
class IDialogService;
class IGameLogger;
struct AwardItemsEvent;
struct CampaignReportModel;

// Tells the player how a campaign has ended.
class CampaignReports final : public HasNeeds {
 public:
  // Ends when he has read it.
  Routine Show(Shared<const AwardItemsEvent> award) const;

 private:
  Observable<Shared<CampaignReportModel>> CreateModel(const Shared<const AwardItemsEvent>& award) const;

  Need<GameStateRepository> repository_{this};
  Need<IDialogService> dialogs_{this};
  Need<IGameLogger> logger_{this};
  Need<EventRewards> rewards_{this};
};

}  // namespace OrvikGames::Tamsic
