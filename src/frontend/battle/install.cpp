#include "frontend/battle/install.h"

#include "engine/scene/installation.h"
#include "frontend/battle/board/install.h"
#include "frontend/battle/deployment/install.h"
#include "frontend/battle/hud/install.h"
#include "frontend/battle/models/card_attack_visualisation_options.h"
#include "frontend/battle/sequences/install.h"
#include "frontend/battle/visuals/install.h"

namespace OrvikGames::Tamsic {

void InstallBattleScreen(Installation& game) {
  InstallBattleVisuals(game);
  InstallBattleHud(game);
  InstallBattleBoard(game);
  InstallDeployment(game);
  InstallBattleSequences(game);
  game.Single(FromFile<CardAttackVisualisationOptions>("tables/attackColours"));
}

}  // namespace OrvikGames::Tamsic
