/*
 * Registers the clan page with the game: its service, its view model and a pool of member plates,
 * eight at first.
 */
#include "frontend/clans/page/install.h"

#include "engine/scene/installation.h"
#include "frontend/clans/page/clan_pages.h"

#include "clan_page_view_model.h"

namespace OrvikGames::Tamsic {

void InstallClanPage(Installation& game) {
  game.Single<ClanPages>();
  game.Components<ClanPageViewModel>();
  BindPool<PlayerWidgetPool>(game, "clans/member", {.initial_size = 8});
}

}  // namespace OrvikGames::Tamsic
