/*
 * Registers what the decks need with the game's container and scene. The services are singles, so
 * those who ask for IDeckEditService or IDeckService share one state. The view components are made
 * known by type, and the tabs come from a pool.
 */
#include "frontend/cards/decks/install.h"

#include "engine/scene/installation.h"

#include "deck_actions.h"
#include "deck_edit_service.h"
#include "deck_filter_button.h"
#include "deck_service.h"
#include "deck_summary_models.h"
#include "deck_summary_view_model.h"
#include "deck_tab_view_model.h"
#include "edit_deck_models.h"
#include "edit_deck_view_model.h"
#include "kept_decks.h"

namespace OrvikGames::Tamsic {

void InstallDecks(Installation& game) {
  game.Single<DeckActions>();
  game.Single<DeckEditService>().As<IDeckEditService>();
  game.Single<DeckService>().As<IDeckService>();
  game.Single<DeckStates>();
  game.Single<KeptDecks>();
  game.Single<DeckSummaryModels>();
  game.Single<EditDeckModels>();
  // Each component that a deck scene uses has to stand in this list.
  game.Components<DeckFilterButton, DeckFilterViewModel, DeckSummaryViewModel, DeckTabViewModel, EditDeckViewModel>();
  BindPool<DeckTabViewModel::Pool>(game, "cards/deckTab", {.initial_size = 3});
}

}  // namespace OrvikGames::Tamsic
