#include "frontend/cards/decks/install.h"

#include "engine/scene/installation.h"

#include "deck_service.h"

namespace OrvikGames::Tamsic {

void InstallDecks(Installation& game) {
  game.Single<DeckService>().As<IDeckService>();
}

}  // namespace OrvikGames::Tamsic
