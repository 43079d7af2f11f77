/*
 * Registers the officers' service as a single instance, the view models of their three dialogs as
 * components, and the pool that supplies the ban list's widgets.
 */
#include "frontend/clans/officers/install.h"

#include "engine/scene/installation.h"
#include "frontend/clans/officers/clan_officers.h"

#include "officer_views.h"

namespace OrvikGames::Tamsic {

void InstallClanOfficers(Installation& game) {
  game.Single<ClanOfficers>();
  game.Components<ClanBanListViewModel, ClanBanMemberViewModel, ClanChangeRoleViewModel>();
  BindPool<BanWidgetPool>(game, "clans/banWidget", {.initial_size = 6});
}

}  // namespace OrvikGames::Tamsic
