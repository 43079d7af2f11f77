#include "frontend/cards/viewer/install.h"

#include "engine/scene/installation.h"

#include "card_viewer_service.h"
#include "trait_display_view_model.h"

namespace OrvikGames::Tamsic {

void InstallCardViewer(Installation& game) {
  game.Components<TraitDisplayViewModel>();
  game.Single<CardViewerService>().As<ICardViewerService>();
}

}  // namespace OrvikGames::Tamsic
