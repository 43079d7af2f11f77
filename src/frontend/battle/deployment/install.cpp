#include "frontend/battle/deployment/install.h"

#include "engine/scene/installation.h"
#include "frontend/battle/deployment/card_selection_view_model.h"

namespace OrvikGames::Tamsic {

void InstallDeployment(Installation& game) {
  game.Components<CardSelectionViewModel>();
}

void InstallDeploymentServices(Bindings& /*bindings*/) {}

}  // namespace OrvikGames::Tamsic
