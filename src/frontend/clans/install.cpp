/*
 * Registers all that the game has for clans in a single call: battles, chat, home, officers, page
 * and settings, each through its own install function, and the clans' service.
 */
#include "frontend/clans/install.h"

#include "engine/scene/installation.h"
#include "frontend/clans/battles/install.h"
#include "frontend/clans/chat/install.h"
#include "frontend/clans/home/install.h"
#include "frontend/clans/officers/install.h"
#include "frontend/clans/page/install.h"
#include "frontend/clans/settings/install.h"

#include "clans_service.h"

namespace OrvikGames::Tamsic {

void InstallClans(Installation& game) {
  InstallClanBattles(game);
  InstallClanChat(game);
  InstallClanHome(game);
  InstallClanOfficers(game);
  InstallClanPage(game);
  InstallClanSettings(game);
  // Registered under its interface, which is the type ClansScreens asks for.
  game.Single<ClansService>().As<IClansService>();
}

}  // namespace OrvikGames::Tamsic
