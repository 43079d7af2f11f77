/*
 * Registers the components for dragging cards onto the board, and binds a single
 * CardSelectionService to the interface through which the view model reaches it.
 */
#include "frontend/battle/deployment/install.h"

#include "engine/scene/installation.h"
#include "frontend/battle/deployment/card_selection_view_model.h"

#include "card_selection_service.h"
#include "card_selection_target.h"

namespace OrvikGames::Tamsic {

void InstallDeployment(Installation& game) {
  game.Components<CardSelectionSource, CardSelectionTarget, CardSelectionViewModel>();
}

void InstallDeploymentServices(Bindings& bindings) {
  bindings.Single<CardSelectionService>().As<ICardSelectionService>();
}

}  // namespace OrvikGames::Tamsic
