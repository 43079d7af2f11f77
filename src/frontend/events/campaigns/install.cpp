/*
 * Registers the campaign services, views and pools with the container, so that their needs can be
 * met.
 */
#include "frontend/events/campaigns/install.h"

#include "engine/scene/installation.h"
#include "frontend/events/campaigns/campaign_screens.h"
#include "frontend/events/campaigns/energy_pip_view_model.h"

#include "campaign_popup_views.h"
#include "campaign_progress_view_model.h"
#include "campaign_screen_models.h"
#include "campaign_screen_view_model.h"
#include "campaign_standing_view_model.h"
#include "campaign_upsells.h"

namespace OrvikGames::Tamsic {

void InstallCampaigns(Installation& game) {
  // One instance for the whole game, since it remembers the campaign shown last and the retry
  // popup relies on that.
  game.Single<CampaignScreens>();
  game.Single<CampaignScreenModels>();
  game.Single<CampaignUpsells>();
  // The popup asks for its model by this id, and each request calls the method anew.
  game.PerRequest(&CampaignScreens::CreatePVPCampaignMatchRetryModel).WithId("PVPCampaignMatchRetry");
  game.Components<EnergyPipViewModel, EnergyRow, CampaignScreenViewModel, CampaignStandingViewModel,
                  CampaignProgressViewModel, CampaignFactionViewModel, CampaignStrikeViewModel>();
  game.Components<CampaignUpsellPopupViewModel, PVPCampaignMatchRetryViewModel, ResetStrikesViewModel,
                  SmallPackUpsellViewModel>();
  BindPool<EnergyPipViewModel::Pool>(game, "events/campaigns/energyPip", {.initial_size = 60});
  // The signs of the player's and the enemy's factions both come from this pool.
  BindPool<CampaignFactionViewModel::Pool>(game, "events/campaigns/faction", {.initial_size = 4});
  BindPool<CampaignStrikeViewModel::Pool>(game, "events/campaigns/strike", {.initial_size = 3});
}

}  // namespace OrvikGames::Tamsic
