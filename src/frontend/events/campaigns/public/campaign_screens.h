#pragma once

#include <optional>

#include "api/records/live_events.h"
#include "engine/container/need.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class IDialogService;
struct PVPCampaignMatchRetryModel;

class CampaignScreens final : public HasNeeds {
 public:
  // The stage is one of an exploration.
  void ShowCampaignScreen(const Shared<const LiveEvent>& live_event, const std::optional<ClientScoring>& scoring,
                          std::optional<int> stage_index);

  // For whoever has found no opponent in the campaign that was shown last.
  Observable<Shared<PVPCampaignMatchRetryModel>> CreatePVPCampaignMatchRetryModel();

 private:
  Need<IDialogService> dialogs_{this};
};

}  // namespace OrvikGames::Tamsic
