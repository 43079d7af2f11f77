#include "frontend/events/campaigns/campaign_screens.h"

namespace OrvikGames::Tamsic {

void CampaignScreens::ShowCampaignScreen(const Shared<const LiveEvent>&, const std::optional<ClientScoring>&,
                                         std::optional<int>) {}

Observable<Shared<PVPCampaignMatchRetryModel>> CampaignScreens::CreatePVPCampaignMatchRetryModel() {
  return {};
}

}  // namespace OrvikGames::Tamsic
