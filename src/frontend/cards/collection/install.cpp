#include "frontend/cards/collection/install.h"

#include "engine/scene/installation.h"
#include "frontend/cards/collection/card_texts.h"

namespace OrvikGames::Tamsic {

void InstallCollection(Installation& game) {
  game.Single<CardTexts>();
}

}  // namespace OrvikGames::Tamsic
