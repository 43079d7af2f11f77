/*
 * Gives card tests a set of texts they can rewrite, a CardTexts that reads them, and short ways to
 * build card models and list their ids.
 */
#pragma once

#include <string>

#include "api/records/card_data.h"
#include "engine/reactive/reactive.h"
#include "foundation/texts/i_localisation_service.h"
#include "frontend/cards/collection/card_texts.h"
#include "frontend/cards/collection/filter_definition.h"
#include "support/container_of.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {

// The live texts of one language, which the test writes.
struct FakeLiveTexts final : ILocalisationService {
  using Texts = OrderedMap<std::string, std::string>;

  Observable<std::string> GetString(const std::string& key) const override {
    // Captures the key by value, since the observable can outlive the call. Subscribers get the
    // text again when the table is replaced, and an empty string for an unknown key.
    return texts | Map([key](const Texts& present) { return present.ValueOr(key, {}); });
  }
  std::string GetStringValue(const std::string& key) const override { return texts.Value().ValueOr(key, {}); }

  BehaviourSubject<Texts> texts{Texts()};
};

// Cards of the test's own, and what the player reads of them.
class CardListTest : public GameStateTest {
 protected:
  // texts_ keeps reading live_texts_, so a test changes what cards are called by sending a new
  // table.
  CardListTest() { ContainerOf<const ILocalisationService, TextTables>(live_texts_, Texts()).Inject(texts_); }

  TextTables& Texts() { return *services.Resolve<TextTables>(); }
  static Shared<CharacterModel> Own(Character card) {
    return std::make_shared<CharacterModel>(std::make_shared<Character>(std::move(card)));
  }
  // Keeps order and duplicates, so a comparison of ids also checks the sorting.
  static std::vector<std::string> IdsOf(const CharacterModels& cards) {
    std::vector<std::string> ids;
    for (const auto& card : cards) ids.push_back(card->id);
    return ids;
  }

  FakeLiveTexts live_texts_;
  CardTexts texts_;
};

}  // namespace OrvikGames::Tamsic
