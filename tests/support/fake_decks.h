/*
 * Lets code that edits decks run with no cards behind it. Limits are fixed, changes to decks and
 * selections are dropped, and questions about room or validity are answered with yes. A test
 * steers two things: the current deck id and the outcome of saving.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/reactive/reactive.h"
#include "frontend/contracts/i_deck_service.h"

namespace OrvikGames::Tamsic {

// Has no decks.
struct FakeDecks : IDeckService {
  Observable<CharacterModels> CardItems() const override { return Return(CharacterModels()); }
  Observable<int> MaxDeckPointsObservable() const override { return Return(100); }
  Observable<int> MaxDeckSlotsObservable() const override { return Return(4); }
  Observable<std::string> AddBodyguardObservable() const override { return Return(std::string()); }
  // The limit is zero, yet HasRoom below says yes to any deck, so the two answers do not depend on
  // each other.
  int DeckSizeLimit() const override { return 0; }
  bool EditingDeck() const override { return false; }
  void SetEditingDeck(bool) override {}
  // Returned by reference, so the id has to live in a member. SetCurrentDeckId leaves it alone; a
  // test that needs a current deck writes deck_id_ itself.
  const std::string& CurrentDeckId() const override { return deck_id_; }
  void SetCurrentDeckId(std::string) override {}
  int CurrentDeckTab() const override { return 0; }
  void SetCurrentDeckTab(int) override {}
  void SetCurrentLiveEvent(Shared<const LiveEvent>) override {}
  void SetCurrentPvpConfig(std::optional<FriendlyPvpConfigResponse>) override {}
  void SetCurrentTrainingCageBattle(std::optional<TrainingCageBattleDeckEdit>) override {}
  void SetCurrentStageIndex(std::optional<int>) override {}
  Observable<Shared<DecksModel>> GetDeckObservable(const std::string&) override {
    // A new blank model is made on each call. Asking twice for deck "a" gives two separate
    // objects, so a change made to the first is not seen in the second.
    return Return(std::make_shared<DecksModel>());
  }
  // Takes the same path as a plain lookup, since a deck is found under any id.
  Observable<Shared<DecksModel>> EnsureDeckObservable(const std::string& id) override { return GetDeckObservable(id); }
  void SetLent(const std::string&, bool) override {}
  void RecallOwnDeck(const std::string&) override {}
  void SetWarlord(const std::string&, const std::string&, bool) override {}
  bool HasRoom(const std::string&, int) override { return true; }
  void AddBodyguard(const std::string&, const std::string&, int) override {}
  void DeleteBodyguard(const std::string&, const std::string&, int) override {}
  void DeleteBodyguards(const std::vector<std::string>&, const std::string&, int) override {}
  void DeleteBodyguardsFromAllDecks(const std::vector<std::string>&, const std::string&) override {}
  Observable<Unit> SaveDeck(const std::string&, int) override { return save; }
  Observable<Unit> SaveLentDeck(const std::string&, const DeckOverride&) override { return save; }
  void ReturnOwnDeck(const std::string&) override {}
  Observable<Unit> UpdateSelectedDeckTab(const std::string&, int) override { return Return(Unit()); }
  Observable<bool> HasValidDeck(const std::string&, int) override { return Return(true); }

  std::string deck_id_;
  // Shared by SaveDeck and SaveLentDeck. It succeeds at once by default; a failing or pending
  // observable put here before the call lets a test see how the caller copes.
  Observable<Unit> save = Return(Unit());
};

}  // namespace OrvikGames::Tamsic
