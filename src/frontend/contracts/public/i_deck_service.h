#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/backend_settings.h"
#include "api/records/live_events.h"
#include "api/records/player_profile.h"
#include "api/records/training_cages.h"
#include "engine/reactive/observable.h"
#include "game/cards/character_model.h"

namespace OrvikGames::Tamsic {

// One tab of a deck.
struct DeckModel {
  std::vector<std::string> bodyguards;
  std::string deck_name, deck_id, warlord;
  int tab_id = 0;
  int points = 0, ranged = 0, psychic = 0, melee = 0, wounds = 0, initiative = 0;
  // Since it was last saved.
  bool has_changes = false;
};

// All tabs of a deck; there is at least one.
struct DecksModel {
  std::vector<Shared<DeckModel>> decks;
  std::string deck_id;
  int selected_deck_tab = 0;
};

// The player's decks, also while they are being edited. An empty deck id stands for the current deck, and a tab of -1
// for its current tab.
class IDeckService {
 public:
  virtual ~IDeckService() = default;

  // Now, then at each change.
  virtual Observable<CharacterModels> CardItems() const = 0;
  virtual Observable<int> MaxDeckPointsObservable() const = 0;
  // With that of the warlord.
  virtual Observable<int> MaxDeckSlotsObservable() const = 0;
  // The id of the card that was added last, at first empty.
  virtual Observable<std::string> AddBodyguardObservable() const = 0;
  // All slots, with those that are still locked.
  virtual int DeckSizeLimit() const = 0;

  // While the current deck is being edited, no profile changes it.
  virtual bool EditingDeck() const = 0;
  virtual void SetEditingDeck(bool is_editing) = 0;
  virtual const std::string& CurrentDeckId() const = 0;
  virtual void SetCurrentDeckId(std::string deck_id) = 0;
  virtual int CurrentDeckTab() const = 0;
  virtual void SetCurrentDeckTab(int tab) = 0;

  // What the deck is for, which decides its limits.
  virtual void SetCurrentLiveEvent(Shared<const LiveEvent> live_event) = 0;
  virtual void SetCurrentPvpConfig(std::optional<FriendlyPvpConfigResponse> config) = 0;
  virtual void SetCurrentTrainingCageBattle(std::optional<TrainingCageBattleDeckEdit> battle) = 0;
  virtual void SetCurrentStageIndex(std::optional<int> stage_index) = 0;

  // Now, then at each change.
  virtual Observable<Shared<DecksModel>> GetDeckObservable(const std::string& deck_id) = 0;
  virtual Observable<Shared<DecksModel>> EnsureDeckObservable(const std::string& deck_id) = 0;

  // While the player edits a deck that a battle lends him, his own is kept, and it comes back afterwards.
  virtual void SetLent(const std::string& deck_id, bool is_lent) = 0;
  // For a deck that holds only what a former battle has lent.
  virtual void RecallOwnDeck(const std::string& deck_id) = 0;

  // Saves the current deck first, unless `silent`.
  virtual void SetWarlord(const std::string& warlord_id, const std::string& deck_id, bool silent) = 0;
  // For one more bodyguard. A warlord takes the place of the last one.
  virtual bool HasRoom(const std::string& deck_id, int selected_tab) = 0;
  virtual void AddBodyguard(const std::string& bodyguard_id, const std::string& deck_id, int selected_tab) = 0;
  virtual void DeleteBodyguard(const std::string& bodyguard_id, const std::string& deck_id, int selected_tab) = 0;
  virtual void DeleteBodyguards(const std::vector<std::string>& bodyguard_ids, const std::string& deck_id,
                                int selected_tab) = 0;
  virtual void DeleteBodyguardsFromAllDecks(const std::vector<std::string>& bodyguard_ids,
                                            const std::string& deck_id) = 0;

  // Yields when the deck is saved and the profile tells so, or at once if there is nothing to save.
  virtual Observable<Unit> SaveDeck(const std::string& deck_id, int selected_tab) = 0;
  // For a battle that is fought with a lent deck as it is. The backend has it in place of the player's own until that
  // is returned, also by the next start of the game.
  virtual Observable<Unit> SaveLentDeck(const std::string& deck_id, const DeckOverride& lent) = 0;
  // Goes on until the backend has it, and tells nobody. There may be nothing to return.
  virtual void ReturnOwnDeck(const std::string& deck_id) = 0;
  virtual Observable<Unit> UpdateSelectedDeckTab(const std::string& deck_id, int selected_tab) = 0;
  virtual Observable<bool> HasValidDeck(const std::string& deck_id, int selected_tab) = 0;
};

}  // namespace OrvikGames::Tamsic
