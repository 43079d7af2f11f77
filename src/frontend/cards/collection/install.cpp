#include "frontend/cards/collection/install.h"

#include "engine/scene/installation.h"
#include "frontend/cards/collection/card_texts.h"

#include "card_collection_models.h"
#include "card_filter_options_view_model.h"
#include "collection_service.h"

namespace OrvikGames::Tamsic {

void InstallCollection(Installation& game) {
  game.Components<CardFilterOptionsViewModel, CardFilterRange>();
  game.Single<CardTexts>();
  game.Single<CollectionService>().As<ICollectionService>();
  game.PerRequest(&ICollectionService::CreateCollectionScreenModel).WithId("CollectionScreen");
  game.PerRequest(&ICollectionService::CreateCardsOwnedModel).WithId("CardsOwned");
}

}  // namespace OrvikGames::Tamsic
