#include "frontend/events/campaigns/install.h"

#include "engine/scene/installation.h"
#include "frontend/events/campaigns/campaign_screens.h"
#include "frontend/events/campaigns/energy_pip_view_model.h"

namespace OrvikGames::Tamsic {

void InstallCampaigns(Installation& game) {
  game.Single<CampaignScreens>();
  game.Components<EnergyPipViewModel, EnergyRow>();
  BindPool<EnergyPipViewModel::Pool>(game, "events/campaigns/energyPip", {.initial_size = 24});
}

}  // namespace OrvikGames::Tamsic
