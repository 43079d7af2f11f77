#pragma once

#include <optional>
#include <string>

#include "api/records/live_events.h"
#include "engine/container/need.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class CampaignScreenModels;
class GameStateRepository;
class IDeckEditService;
class IDialogService;
class ITamsicApi;
struct PVPCampaignMatchRetryModel;

class CampaignScreens final : public IDisposable, public HasNeeds {
 public:
  // The stage is one of an exploration.
  void ShowCampaignScreen(const Shared<const LiveEvent>& live_event, const std::optional<ClientScoring>& scoring,
                          std::optional<int> stage_index);

  // For whoever has found no opponent in the campaign that was shown last.
  Observable<Shared<PVPCampaignMatchRetryModel>> CreatePVPCampaignMatchRetryModel();

  void Dispose() override { reports_.Dispose(); }

 private:
  struct SelectedCampaign {
    Shared<const LiveEvent> live_event;  // null before the first
    std::optional<int> stage_index;
  };

  void Report(const std::string& response, int player_rank);

  Need<CampaignScreenModels> models_{this};
  Need<GameStateRepository> repository_{this};
  Need<IDeckEditService> deck_edit_{this};
  Need<IDialogService> dialogs_{this};
  Need<ITamsicApi> api_{this};

  SelectedCampaign last_selected_campaign_;
  Subscriptions reports_;
};

}  // namespace OrvikGames::Tamsic
