/*
 * Plays an empty collection. The list of items and its count answer at once, while requests for a
 * single model or a screen stay open for good. The filter is real and shared, so that code can
 * watch it.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/reactive/reactive.h"
#include "frontend/cards/collection/i_collection_service.h"

namespace OrvikGames::Tamsic {

// Has no cards.
struct FakeCollection : ICollectionService {
  Observable<int> TabCTAValue() const override { return Return(0); }
  Observable<CharacterModels> Items() const override { return Return(CharacterModels()); }
  Observable<Shared<CharacterModel>> GetCharacterModelObservable(const std::string&) const override {
    // Never gives no value and does not complete, so code that waits for a character stays waiting
    // instead of receiving null.
    return Never<Shared<CharacterModel>>();
  }
  const Shared<FilterSubject>& Filter() const override { return filter_; }
  void SetFilter(Shared<FilterDefinition>) override {}
  Observable<Shared<CardCollectionScreenModel>> CreateCollectionScreenModel() override {
    return Never<Shared<CardCollectionScreenModel>>();
  }
  Observable<Shared<CardsOwnedModel>> CreateCardsOwnedModel() override { return Never<Shared<CardsOwnedModel>>(); }
  void ShowCardFilterOptionsScreen(const Shared<FilterSubject>& filter, const std::string&, bool) override {
    // Keeps the filter of the latest call, so a test can check which one was offered or change it
    // as the options screen would.
    offered_filter_ = filter;
  }

  Shared<FilterSubject> offered_filter_;
  // Made up front because Filter returns a reference to this pointer, and callers may use it right
  // away.
  Shared<FilterSubject> filter_ = std::make_shared<FilterSubject>(std::make_shared<FilterDefinition>());
};

}  // namespace OrvikGames::Tamsic
