/*
 * Registers the clans' home page: the search and the model maker as single objects, the screen's
 * model on request, and the views as components.
 */
#include "frontend/clans/home/install.h"

#include "engine/scene/installation.h"

#include "clan_chat_cta_controller.h"
#include "clan_search.h"
#include "clans_screen_views.h"
#include "clans_screens.h"

namespace OrvikGames::Tamsic {

void InstallClanHome(Installation& game) {
  game.Single<ClanSearch>();
  game.Single<ClansScreens>();
  // Whoever wants this model must ask by the same id.
  game.PerRequest(&ClansScreens::CreateClansScreenModel).WithId("ClansScreen");
  game.Components<ClanChatCTAController, ClanHomeViewModel, ClanSearchViewModel, ClanStickyMessageViewModel,
                  ClansScreenViewModel>();
}

}  // namespace OrvikGames::Tamsic
