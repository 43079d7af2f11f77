/*
 * Gives the tests of card tiles a client with the real collection, list, control and tooltip
 * services, while one object stands in for audio, card viewer, decks and wildcards. Whatever a tap
 * asks of that object is added to a string of deeds. A test makes cards with Owned, Model or
 * Models, shows them, taps, and compares the result of TakeDeeds. The game state is made at the
 * first call of State, which must not come before the client exists.
 */
#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "api/records/card_data.h"
#include "assets/install.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/install.h"
#include "frontend/cards/collection/collection_item_list_view_model.h"
#include "frontend/cards/collection/install.h"
#include "support/fake_card_viewer.h"
#include "support/fake_decks.h"
#include "support/fake_wildcards.h"
#include "support/game_state.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"
#include "ui/dialogs/install.h"
#include "ui/lists/install.h"
#include "ui/tooltips/install.h"

namespace OrvikGames::Tamsic {

// Tiles on the real services around them, which note what a tap leads to.
class CollectionItemTest : public StageTest {
 protected:
  struct Services final : IAudioService, FakeCardViewer, FakeDecks, FakeWildcards {
    void TriggerEvent(int) override {}
    Shared<IDialog> ShowCardViewer(const Shared<CharacterModel>& card) override { return Note("view", card->id); }
    Shared<IDialog> ShowUpgradeScreen(const Shared<CharacterModel>& card, bool) override {
      return Note("upgrade", card->id);
    }
    Shared<IDialog> ShowTraitDisplayScreen(const std::vector<ExplainedTrait>&, bool) override { return nullptr; }
    void ShowWildcardSpendSequence(const std::string& id, const Shared<CharacterModel>& card, bool) override {
      Note("spend " + id, card->id);
    }
    void SetWarlord(const std::string& id, const std::string&, bool) override { Note("warlord", id); }
    void AddBodyguard(const std::string& id, const std::string&, int) override { Note("add", id); }
    void DeleteBodyguard(const std::string& id, const std::string&, int) override { Note("delete", id); }
    bool HasRoom(const std::string&, int) override { return has_room; }

    // Deeds are strung together in the order of the calls, as in "add wolf;delete wolf;". No
    // dialog is opened, so the callers get null.
    Shared<IDialog> Note(const std::string& deed, const std::string& id) {
      deeds += deed + " " + id + ";";
      return nullptr;
    }

    std::string deeds;
    // The answer for any deck; a test sets it to false to play with a full one.
    bool has_room = true;
  };

  CollectionItemTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      InstallDialogs(game);
      for (const auto install : {InstallAssets, InstallControls, InstallLists}) game.ComponentsOf(install);
      InstallTooltips(game);
      // These are functions and not pointers because calling State here would make the game state
      // while the client is still being set up.
      game.Single([this]() -> IErrorService* { return &State().errors; });
      game.Single([this]() -> GameStateRepository* { return &State().repository; });
      game.Single([this]() -> IConfigService* { return &State().config; });
      game.Single([this]() -> ITamsicApi* { return &State().client.api; });
      game.Instance(&services_).As<IAudioService, ICardViewerService, IDeckService, IWildcardService>();
      InstallCollection(game);
    };
  }
  void TearDown() override { StageTest::TearDown(); }

  // It needs the client's main loop.
  GameState& State() { return state_ ? *state_ : state_.emplace(); }

  // One that the player owns, with 3 of the 10 copies for its next level.
  static Character Owned(std::string id) {
    // The name equals the id, so a test can click a card by the text on its tile. There is a
    // single upgrade: a quantity of 10 is enough for it, and a card with num_upgrades at 1 has
    // reached its highest level.
    Character card = {.id = id, .name = id, .rarity = Rarity::Epic, .upgrades = {{.card_cost = 10}}};
    card.quantity = 3;
    return card;
  }
  // The model gets a copy of the card, so a change to the card has to be made before this call to
  // be seen.
  static Shared<CharacterModel> Model(Character card) {
    return std::make_shared<CharacterModel>(std::make_shared<Character>(std::move(card)));
  }
  static CharacterModels Models(int count) {
    CharacterModels cards;
    for (int i = 0; i < count; ++i) cards.push_back(Model(Owned(Format("card {0}", i))));
    return cards;
  }

  CollectionItemListViewModel& List(std::string_view name = "list") { return The<CollectionItemListViewModel>(name); }
  // Empties the record as well, so the next check sees just what happened since.
  std::string TakeDeeds() { return std::exchange(services_.deeds, {}); }

  Services services_;

 private:
  std::optional<GameState> state_;
};

}  // namespace OrvikGames::Tamsic
