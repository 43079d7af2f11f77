/*
 * Declares the service that holds the player's cards and the collection screen's filter as
 * observable state, and builds the models of two screens from them. Source gathers what decides a
 * list of cards, so that a change in any part of it shows in one comparison. The cards last listed
 * are kept next to the source they belong to.
 */
#pragma once

#include <map>

#include "engine/container/need.h"
#include "frontend/cards/collection/i_collection_service.h"
#include "frontend/cards/collection/sorted_cards.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IDialogService;
class IGameLogger;
class ITamsicApi;
struct CardFilterChoices;
struct CardFilterOptionsModel;

class CollectionService final : public ICollectionService, public HasNeeds {
 public:
  Observable<int> TabCTAValue() const override;

  Observable<CharacterModels> Items() const override { return items_; }
  Observable<Shared<CharacterModel>> GetCharacterModelObservable(const std::string& character_id) const override;

  const Shared<FilterSubject>& Filter() const override { return filter_; }
  void SetFilter(Shared<FilterDefinition> filter) override;

  Observable<Shared<CardCollectionScreenModel>> CreateCollectionScreenModel() override;
  Observable<Shared<CardsOwnedModel>> CreateCardsOwnedModel() override;

  void ShowCardFilterOptionsScreen(const Shared<FilterSubject>& filter, const std::string& source_location,
                                   bool is_wildcard_screen) override;

 private:
  // What the collection screen has to do with: event cards only if the player owns them.
  struct ListedCards {
    CharacterModels cards;
    std::map<Faction, int> faction_counts;
  };
  // All that decides which cards the screen shows, and in which order.
  struct Source {
    Shared<const ListedCards> listed;
    Shared<const FilterDefinition> filter;
    Shared<const CardData> data;
    int language = 0;

    // Pointers are compared by address: a new list counts as a change even with the same cards in
    // it, while a filter changed in place would count as none. Publishing a copy is what makes a
    // change visible here.
    bool operator==(const Source&) const = default;
  };

  void OnInitialise() override;
  void TakeCards(const Characters& cards);
  Observable<Source> Sources() const;
  const CharacterModels& CardsOf(const Source& source);
  void SetSearchText(const std::string& text);
  Observable<Shared<const CardFilterChoices>> FilterChoices() const;
  void ReportFilter(const FilterDefinition& filter, const std::string& location);

  Need<GameStateRepository> game_state_repository_{this};
  Need<IDialogService> dialogs_{this};
  Need<IGameLogger> logger_{this};
  Need<ITamsicApi> api_{this};
  Need<const CardTexts> texts_{this};

  // Starts with an empty list, so there is a value before any cards have been taken.
  BehaviourSubject<CharacterModels> items_{CharacterModels()};
  BehaviourSubject<Shared<const ListedCards>> listed_{std::make_shared<ListedCards>()};
  // Holds a default filter from the start, which admits any card and sorts by ascending cost.
  Shared<FilterSubject> filter_ = std::make_shared<FilterSubject>(std::make_shared<FilterDefinition>());
  SortedCards sorted_cards_;
  // The list and the counter of a screen want the same cards one after the other.
  Source last_source_;
  CharacterModels last_cards_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
