/*
 * Registers what the profile needs in the container: its service, its screens, the player's plate
 * and the dialog's component.
 */
#include "frontend/social/profile/install.h"

#include "engine/scene/installation.h"

#include "frontend_name_plate.h"
#include "player_profile_screen_view_model.h"
#include "player_profile_screens.h"
#include "profile_service.h"

namespace OrvikGames::Tamsic {

void InstallProfiles(Installation& game) {
  game.Single<ProfileService>().As<IProfileService>();
  game.Single<PlayerProfileScreens>();
  game.Single<FrontendNamePlate>();
  // Bound under an id, so a user of the plate need not know FrontendNamePlate.
  game.PerRequest(&FrontendNamePlate::CreateModel).WithId("FrontendNamePlate");
  game.Components<PlayerProfileScreenViewModel>();
}

}  // namespace OrvikGames::Tamsic
