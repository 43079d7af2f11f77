/*
 * Opens a deck dialog in a small portrait window and gives tests the means to feed and read it.
 * The constructor extends the installation of the base fixture, loads a dialog host and starts the
 * dialog service. After that a test calls Open once, then Update for each newer model; Update and
 * Screen search the open dialog, so they need Open first.
 */
#pragma once

#include "frontend/cards/collection/collection_item_fixture.h"
#include "frontend/cards/collection/own_cards.h"
#include "frontend/cards/decks/deck_screen_models.h"
#include "frontend/cards/decks/deck_tab_view_model.h"
#include "frontend/cards/decks/i_deck_screens.h"
#include "frontend/cards/decks/install.h"
#include "frontend/rewards/install.h"
#include "frontend/tutorial/install.h"
#include "support/fake_deck_edit.h"
#include "support/recording.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/layouts/install.h"

namespace OrvikGames::Tamsic {

// The dialogs about decks, with models of the test's own.
class DeckViewTest : public CollectionItemTest {
 protected:
  DeckViewTest() {
    // The capture copies the installer of the base before the member is overwritten, and runs it
    // first. Otherwise its registrations would be lost.
    install_ = [this, install = install_](Installation& game) {
      install(game);
      for (const auto more : {InstallDecks, InstallLayouts, InstallRewards, InstallTutorial}) game.ComponentsOf(more);
      // Handed out by address, so tests can read from deck_edit_ what the screens asked of it.
      game.Single([this]() -> IDeckEditService* { return &deck_edit_; });
      game.Single([this]() -> ILocalisationService* { return &live_texts_; });
      BindPool<DeckTabViewModel::Pool>(game, "cards/deckTab");
    };
    Load("<dialogHost/>");
    Client().SetWindowSize({540, 960});
    Get<IDialogService>().Init({});
  }

  template <class Model>
  void Open(const char* dialog, const Shared<Model>& model) {
    Get<IDialogService>().ShowDialog({.content_scene_name = dialog, .focus = ShowsModel(model)});
    Client().StepFor(1s);
  }
  // As the service does it, while the dialog is open.
  template <class Model>
  void Update(const Shared<Model>& model) {
    // The view is found by the type of its model, so Model must be the one the open dialog was
    // made for.
    Object("contents").FindBelow<IViewModel<Model>>()->SetModel(model);
    Client().Step(2);
  }
  IDeckScreen& Screen() { return *Object("contents").FindBelow<IDeckScreen>(); }

  void Press(const char* button) {
    Client().Click(button);
    Client().StepFor(1s);
  }

  static Shared<CharacterModel> Warlord(std::string id) {
    // The flag is set on the card before the model is made from it.
    Character card = Owned(std::move(id));
    card.warlord = true;
    return Model(card);
  }
  // "wolf, bear"
  std::string Listed(const char* list) {
    std::string ids;
    for (const auto& card : List(list).Items().models) ids += (ids.empty() ? "" : ", ") + card->id;
    return ids;
  }

  FakeDeckEdit deck_edit_;

 private:
  FakeLiveTexts live_texts_;
};

}  // namespace OrvikGames::Tamsic
