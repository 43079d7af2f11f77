#include "frontend/community/install.h"

#include "engine/scene/installation.h"

#include "community_service.h"

namespace OrvikGames::Tamsic {

void InstallCommunity(Installation& game) {
  game.Single<CommunityService>().As<ICommunityService>();
}

}  // namespace OrvikGames::Tamsic
