#include "frontend/battle/install.h"

#include "engine/scene/installation.h"
#include "frontend/battle/card_attack_visualisation_options.h"

namespace OrvikGames::Tamsic {

void InstallBattleScreen(Installation& game) {
  game.Single(FromFile<CardAttackVisualisationOptions>("tables/attackColours"));
}

}  // namespace OrvikGames::Tamsic
