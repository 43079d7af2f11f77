#include "frontend/cards/install.h"

#include "engine/scene/installation.h"

#include "card_viewer_service.h"

namespace OrvikGames::Tamsic {

void InstallCards(Installation& game) {
  game.Single<CardViewerService>().As<ICardViewerService>();
}

}  // namespace OrvikGames::Tamsic
