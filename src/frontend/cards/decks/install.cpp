#include "frontend/cards/decks/install.h"

#include "engine/scene/installation.h"

namespace OrvikGames::Tamsic {

void InstallDecks(Installation&) {}

}  // namespace OrvikGames::Tamsic
