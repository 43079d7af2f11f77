/*
 * Registers the community screen's view and a single CommunityService, which other features reach
 * as ICommunityService.
 */
#include "frontend/community/install.h"

#include "engine/scene/installation.h"

#include "community_screen_view_model.h"
#include "community_service.h"

namespace OrvikGames::Tamsic {

void InstallCommunity(Installation& game) {
  game.Components<CommunityScreenViewModel>();
  game.Single<CommunityService>().As<ICommunityService>();
}

}  // namespace OrvikGames::Tamsic
