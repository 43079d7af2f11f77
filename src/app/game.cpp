/*
 * Puts the whole game together and describes it to the engine. TamsicGame returns the definition
 * with the title, the first scene and an install function, which binds the options and passes
 * InstallEverything on for its component types. EntryInstaller calls InstallEverything for the
 * services, so the list has to bear being run more than once. It covers the modules, the local
 * server with its cheat panels, and last what a desktop has in place of a phone's services.
 */
#include "app/game.h"

#include "api/install.h"
#include "assets/install.h"
#include "battle/install.h"
#include "devtools/install.h"
#include "devtools/tool_scenes/install.h"
#include "devtools/visual_tool/install.h"
#include "engine/devgui/cheat.h"
#include "engine/scene/installation.h"
#include "foundation/config/config_overrides.h"
#include "foundation/install.h"
#include "foundation/types/enums.h"
#include "foundation/types/scene_names.h"
#include "frontend/accounts/install.h"
#include "frontend/battle/install.h"
#include "frontend/cards/install.h"
#include "frontend/clans/install.h"
#include "frontend/community/install.h"
#include "frontend/events/install.h"
#include "frontend/home/install.h"
#include "frontend/menu/install.h"
#include "frontend/navigation/install.h"
#include "frontend/objectives/install.h"
#include "frontend/plates/install.h"
#include "frontend/reminders/install.h"
#include "frontend/rewards/install.h"
#include "frontend/settings/install.h"
#include "frontend/social/install.h"
#include "frontend/store/install.h"
#include "frontend/support/install.h"
#include "frontend/training/install.h"
#include "frontend/tutorial/install.h"
#include "game/install.h"
#include "platform/publisher/install.h"
#include "platform/services/install.h"
#include "startup/install.h"
#include "ui/install.h"

#include "entry_installer.h"
#include "first_player.h"
#include "local_cluster.h"
#include "local_sign_in.h"

namespace OrvikGames::Tamsic {
namespace {

// The services of phones, as a desktop has them.
void InstallDesktop(Installation& game) {
  InstallPlatformServices(game);
  InstallServicesOnDesktop(game);
  InstallPublisherOnDesktop(game);
  // With a local server, somebody can be found by the sign-in.
  game.Single<LocalSignIn>().As<IPlatformLoginService>();
}

}  // namespace

void InstallEverything(Installation& game) {
  InstallFoundation(game);
  InstallApi(game);
  InstallGame(game);
  InstallAssets(game);
  InstallUi(game);
  InstallBattle(game);
  InstallAccounts(game);
  InstallBattleScreen(game);
  InstallCards(game);
  InstallClans(game);
  InstallCommunity(game);
  InstallEvents(game);
  InstallHome(game);
  InstallMenu(game);
  InstallNavigation(game);
  InstallObjectives(game);
  InstallPlates(game);
  InstallReminders(game);
  InstallRewards(game);
  InstallSettings(game);
  InstallSocial(game);
  InstallStore(game);
  InstallSupport(game);
  InstallTraining(game);
  InstallTutorial(game);
  InstallStartup(game);
  InstallDevtools(game);
  InstallToolScenes(game);
  InstallVisualTool(game);
  game.Components<EntryInstaller>();
  game.Single<FirstPlayer>();
  // The empty function is there for its parameter: asking for a FirstPlayer at the start brings it
  // into being, and its OnInitialise then subscribes to the settings.
  game.AtStart([](FirstPlayer&) {});  // before the settings are there
  // One object serves under both types, so the server that the panels act on is the one whose
  // address enters the configuration.
  game.Single<LocalCluster>().As<LocalCluster, IConfigProvider>();
  game.AtStart(&LocalCluster::TellOfDamage);
  game.Instance(Cheat::Panel("Local Server", &LocalCluster::CheatUI));
  game.Instance(Cheat::Panel("Local Server/Progress", &LocalCluster::ProgressCheatUI));
  game.Instance(Cheat::Panel("Local Server/People", &LocalCluster::PeopleCheatUI));
  game.Instance(Cheat::Panel("Local Server/Events", &LocalCluster::EventCheatUI));
  InstallDesktop(game);
}

// The install function keeps its own copy of the options, since it is called after this function
// has returned.
GameDefinition TamsicGame(GameOptions options) {
  return {.title = "Tamsic",
          .app = {.version = "0.1.0", .package_id = "games.orvik.tamsic"},
          .first_scene = MainSceneNames::splash,
          .install = [options = std::move(options)](Installation& game) {
            game.Instance(options);
            // Bound separately as well, so that the overrides can be asked for by their own type,
            // without the rest of the options.
            game.Instance(options.config_overrides);
            // The services come with the scene "Entry".
            game.ComponentsOf(&InstallEverything);
          }};
}

}  // namespace OrvikGames::Tamsic
