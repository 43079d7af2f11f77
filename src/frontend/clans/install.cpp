#include "frontend/clans/install.h"

#include "engine/scene/installation.h"
#include "frontend/clans/battles/install.h"
#include "frontend/clans/chat/install.h"
#include "frontend/clans/clan_power_to_loc_key_mapping.h"
#include "frontend/clans/clan_widget_view_model.h"
#include "frontend/clans/home/install.h"
#include "frontend/clans/officers/install.h"
#include "frontend/clans/page/install.h"
#include "frontend/clans/player_profile_clan_view_model.h"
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
  game.Single<ClansService>().As<IClansService>();
  game.Single(FromFile<ClanPowerToLocKeyMapping>("tables/clanPowers"));
  game.Components<ClanWidgetViewModel, PlayerProfileClanViewModel>();
  BindPool<ClanWidgetViewModel::Pool>(game, "clans/widget", {.initial_size = 15});
}

}  // namespace OrvikGames::Tamsic
