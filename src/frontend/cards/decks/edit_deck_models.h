#pragma once

#include "engine/container/need.h"
#include "engine/reactive/observable.h"
#include "frontend/cards/collection/sorted_cards.h"

#include "deck_screen_models.h"
#include "deck_state.h"

namespace OrvikGames::Tamsic {

class CardTexts;
class Clock;
class DeckActions;
class ICollectionService;

// What the player sees while he changes a deck, with the cards that may come into it.
class EditDeckModels final : public HasNeeds {
 public:
  // With a filter of its own. All values are the same object.
  Observable<Shared<EditDecksModel>> Create(const DeckPurpose& purpose, const Observable<DeckFilter>& deck_filter);

 private:
  struct Inputs {
    Shared<const DeckState> state;
    DeckFilter deck_filter;
    Shared<FilterDefinition> filter;
    Shared<const CardData> card_data;
  };
  class Tabs;

  void Fill(const DeckPurpose& purpose, const DeckRules& rules, const Inputs& inputs, SortedCards& sorted_cards,
            EditDecksModel& model);
  void SetCallbacks(const DeckPurpose& purpose, const Shared<FilterSubject>& filter, EditDecksModel& model);
  void ClearDefeated(const DeckState& state);

  Need<DeckStates> states_{this};
  Need<DeckActions> actions_{this};
  Need<IDeckService> decks_{this};
  Need<ICollectionService> collection_{this};
  Need<ILiveEventService> live_events_{this};
  Need<GameStateRepository> repository_{this};
  Need<const CardTexts> texts_{this};
  Need<Clock> clock_{this};
};

}  // namespace OrvikGames::Tamsic
