/*
 * Registers what the battle screen is made of, in two places. InstallBattleScreen adds the parts
 * of the screen, the components and the attack colours to the Installation, while BattleInstaller
 * adds pools, board templates and deployment services to the Bindings it is handed.
 */
#include "frontend/battle/install.h"

#include "engine/scene/installation.h"
#include "frontend/battle/board/install.h"
#include "frontend/battle/deployment/install.h"
#include "frontend/battle/hud/install.h"
#include "frontend/battle/models/card_attack_visualisation_options.h"
#include "frontend/battle/sequences/install.h"
#include "frontend/battle/visuals/install.h"

#include "attack_prompt.h"
#include "battle_display.h"
#include "battle_environment.h"
#include "battle_events.h"
#include "battle_installer.h"
#include "battle_rounds_view_model.h"
#include "battle_speed_modifier_view_model.h"
#include "battle_tutorial.h"
#include "battle_view_model.h"
#include "connection_status_view_model.h"
#include "deployment_prompt.h"
#include "ready_renderer.h"

namespace OrvikGames::Tamsic {

void InstallBattleScreen(Installation& game) {
  InstallBattleVisuals(game);
  InstallBattleHud(game);
  InstallBattleBoard(game);
  InstallDeployment(game);
  InstallBattleSequences(game);
  // A new component of this folder has to be added to this list as well as to the includes.
  game.Components<AttackPrompt, BattleDisplay, BattleEnvironment, BattleEvents, BattleInstaller, BattleRoundsViewModel,
                  BattleSpeedModifierViewModel, BattleTutorial, BattleViewModel, ConnectionStatusViewModel,
                  DeploymentPrompt, ReadyRenderer>();
  // Registered as a single object, so users of the attack colours share one table.
  game.Single(FromFile<CardAttackVisualisationOptions>("tables/attackColours"));
}

void BattleInstaller::InstallBindings(Bindings& bindings) {
  InstallBattleVisualPools(bindings);
  InstallBattleHudPools(bindings);
  InstallBattleBoardTemplates(bindings);
  InstallDeploymentServices(bindings);
}

}  // namespace OrvikGames::Tamsic
