/*
 * Registers the wildcard views, the pool for the collection's sets and the service with the game.
 */
#include "frontend/cards/wildcards/install.h"

#include "engine/scene/installation.h"

#include "spend_wildcard_view_model.h"
#include "use_wildcard_panel_view_model.h"
#include "wildcard_choose_card_screen_view_model.h"
#include "wildcard_collection_screen_view_model.h"
#include "wildcard_service.h"

namespace OrvikGames::Tamsic {

void InstallWildcards(Installation& game) {
  game.Components<SpendWildcardViewModel, UseWildcardPanelViewModel, WildcardSelectPanelViewModel>();
  game.Components<WildcardChooseCardScreenViewModel>();
  game.Components<WildcardCollectionScreenSetViewModel, WildcardCollectionScreenViewModel, WildcardListItemViewModel>();
  BindPool<WildcardCollectionScreenSetViewModel::Pool>(game, "cards/wildcardSet", {.initial_size = 10});
  // One instance serves everyone who asks for the interface, such as SpendWildcardViewModel, which
  // needs IWildcardService and does not know the class behind it.
  game.Single<WildcardService>().As<IWildcardService>();
}

}  // namespace OrvikGames::Tamsic
