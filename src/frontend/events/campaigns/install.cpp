#include "frontend/events/campaigns/install.h"

#include "engine/scene/installation.h"
#include "frontend/events/campaigns/campaign_screens.h"

namespace OrvikGames::Tamsic {

void InstallCampaigns(Installation& game) {
  game.Single<CampaignScreens>();
}

}  // namespace OrvikGames::Tamsic
