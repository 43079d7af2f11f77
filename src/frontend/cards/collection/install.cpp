/*
 * Registers the collection's components, services and tile pools with the game's container.
 * InstallCollection is the way in and leaves the tiles to InstallTiles. CollectionService is bound
 * under its interface, and the models of both screens are bound to methods of that interface.
 */
#include "frontend/cards/collection/install.h"

#include "engine/scene/installation.h"
#include "frontend/cards/collection/card_texts.h"
#include "frontend/cards/collection/collection_item_list_view_model.h"

#include "card_collection_screen_view_model.h"
#include "card_filter_options_view_model.h"
#include "cards_owned_view_model.h"
#include "collection_filter_button.h"
#include "collection_item_context_menu_service.h"
#include "collection_item_context_menu_view_model.h"
#include "collection_service.h"

namespace OrvikGames::Tamsic {
namespace {

// A screen full of tiles, with those that are made ahead around it.
void InstallTiles(Installation& game) {
  using Pool = CollectionItemViewModel::Pool;
  game.Components<CollectionItemContextMenuViewModel, CollectionItemListViewModel, CollectionItemViewModel>();
  game.Single<CollectionItemContextMenuService>().As<ICollectionItemContextMenuService>();
  // The three pools share one type and differ only by id, so a list needs its CollectionItemType
  // to get the right tiles. The sizes are only what each pool starts with.
  BindPool<Pool>(game, "cards/tileSmall", {.initial_size = 12}).WithId(CollectionItemType::Small);
  BindPool<Pool>(game, "cards/tile", {.initial_size = 32}).WithId(CollectionItemType::Large);
  BindPool<Pool>(game, "cards/tileSimplified", {.initial_size = 44}).WithId(CollectionItemType::Simplified);
}

}  // namespace

void InstallCollection(Installation& game) {
  game.Components<CardCollectionScreenViewModel, CardFilterOptionsViewModel, CardFilterRange, CardsOwnedViewModel,
                  CollectionFilterButton>();
  game.Single<CardTexts>();
  game.Single<CollectionService>().As<ICollectionService>();
  // Both bindings need an id of their own, by which a screen names the model it wants.
  game.PerRequest(&ICollectionService::CreateCollectionScreenModel).WithId("CollectionScreen");
  game.PerRequest(&ICollectionService::CreateCardsOwnedModel).WithId("CardsOwned");
  InstallTiles(game);
}

}  // namespace OrvikGames::Tamsic
