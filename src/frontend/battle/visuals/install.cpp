#include "frontend/battle/visuals/install.h"

#include "engine/scene/installation.h"
#include "frontend/battle/visuals/i_camera_provider.h"
#include "frontend/battle/visuals/reconnection_view_model.h"

namespace OrvikGames::Tamsic {

void InstallBattleVisuals(Installation& game) {
  game.Components<ReconnectionViewModel>();
}

void InstallBattleVisualPools(Bindings& bindings) {
  bindings.Single<CameraProvider>().As<ICameraProvider>();
}

}  // namespace OrvikGames::Tamsic
