#include "frontend/store/packs/install.h"

#include "engine/scene/installation.h"

#include "gacha_service.h"

namespace OrvikGames::Tamsic {

void InstallPacks(Installation& game) {
  game.Single<GachaService>().As<IGachaService>();
}

}  // namespace OrvikGames::Tamsic
