/*
 * Installs the four parts of the card screens into the same container, so that the game needs a
 * single call for all of them.
 */
#include "frontend/cards/install.h"

#include "frontend/cards/collection/install.h"
#include "frontend/cards/decks/install.h"
#include "frontend/cards/viewer/install.h"
#include "frontend/cards/wildcards/install.h"

namespace OrvikGames::Tamsic {

void InstallCards(Installation& game) {
  InstallCollection(game);
  InstallDecks(game);
  InstallCardViewer(game);
  InstallWildcards(game);
}

}  // namespace OrvikGames::Tamsic
