/*
 * Answers wildcard queries with fixed values and keeps no state, so spending changes nothing that
 * a later query returns. Simple queries answer at once, whereas requests for screen models stay
 * open for good.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/reactive/reactive.h"
#include "frontend/contracts/i_wildcard_service.h"

namespace OrvikGames::Tamsic {

// The player has none.
struct FakeWildcards : IWildcardService {
  Observable<Shared<const Wildcards>> CurrentWildcardData() const override {
    // Makes a new default object on each call, so callers share no data through it.
    return Return(Shared<const Wildcards>(std::make_shared<Wildcards>()));
  }
  Observable<bool> GetWildcardCollectionCTAObservable() override { return Return(false); }
  // Accepts any id, even though the two lookups below give Invalid for the same id.
  bool IsTrueWildcardType(const std::string&) const override { return true; }
  Rarity GetRarityForWildcardType(const std::string&) const override { return Rarity::Invalid; }
  Faction GetFactionForWildcardType(const std::string&) const override { return Faction::Invalid; }
  Observable<Unit> SpendWildcards(const std::string&, int, const std::string&) override { return Return(Unit()); }
  Observable<Shared<SpendWildcardModel>> GetWildcardSpendModel(const Shared<CharacterModel>&, const std::string&,
                                                               bool) override {
    // Neither emits nor completes, so whatever waits for this model stays in its waiting state.
    return Never<Shared<SpendWildcardModel>>();
  }
  Observable<Shared<WildcardCollectionScreenModel>> GetWildcardCollectionScreenModel() override {
    return Never<Shared<WildcardCollectionScreenModel>>();
  }
  Observable<Shared<WildcardChooseCardScreenModel>> GetWildcardChooseCardScreenModel(const std::string&) override {
    return Never<Shared<WildcardChooseCardScreenModel>>();
  }
  void ShowWildcardCollectionScreen() override {}
  void ShowWildcardSpendSequence(const std::string&, const Shared<CharacterModel>&, bool) override {}
};

}  // namespace OrvikGames::Tamsic
