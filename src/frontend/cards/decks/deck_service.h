#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "engine/time/time.h"
#include "frontend/cards/decks/i_deck_edit_service.h"
#include "frontend/contracts/i_deck_service.h"

#include "deck_limits.h"

namespace OrvikGames::Tamsic {

class Clock;
class GameStateRepository;
class IErrorService;
class IGameLogger;
class ILoadingCounter;
class ITamsicApi;
class KeptDecks;
struct KeptDeck;
struct PlayerUpdateDecksRequest;

// A tab that the player has changed stays as he has left it until the backend has it, whatever profiles arrive.
class DeckService final : public IDeckService, public IDisposable, public HasNeeds {
 public:
  Observable<CharacterModels> CardItems() const override { return card_items_; }
  Observable<int> MaxDeckPointsObservable() const override { return max_deck_points_; }
  Observable<int> MaxDeckSlotsObservable() const override { return max_deck_slots_; }
  Observable<std::string> AddBodyguardObservable() const override { return added_bodyguard_; }
  int DeckSizeLimit() const override { return limits_.size; }

  bool EditingDeck() const override { return is_editing_; }
  void SetEditingDeck(bool is_editing) override;
  const std::string& CurrentDeckId() const override { return current_deck_id_; }
  void SetCurrentDeckId(std::string deck_id) override { current_deck_id_ = std::move(deck_id); }
  int CurrentDeckTab() const override { return current_deck_tab_; }
  void SetCurrentDeckTab(int tab) override { current_deck_tab_ = tab; }

  void SetCurrentLiveEvent(Shared<const LiveEvent> live_event) override;
  void SetCurrentPvpConfig(std::optional<FriendlyPvpConfigResponse> config) override;
  void SetCurrentTrainingCageBattle(std::optional<TrainingCageBattleDeckEdit> battle) override;
  void SetCurrentStageIndex(std::optional<int> stage_index) override;

  Observable<Shared<DecksModel>> GetDeckObservable(const std::string& deck_id) override;
  Observable<Shared<DecksModel>> EnsureDeckObservable(const std::string& deck_id) override;

  void SetLent(const std::string& deck_id, bool is_lent) override;
  void RecallOwnDeck(const std::string& deck_id) override;
  void SetWarlord(const std::string& warlord_id, const std::string& deck_id, bool silent) override;
  bool HasRoom(const std::string& deck_id, int selected_tab) override;
  void AddBodyguard(const std::string& bodyguard_id, const std::string& deck_id, int selected_tab) override;
  void DeleteBodyguard(const std::string& bodyguard_id, const std::string& deck_id, int selected_tab) override;
  void DeleteBodyguards(const std::vector<std::string>& bodyguard_ids, const std::string& deck_id,
                        int selected_tab) override;
  void DeleteBodyguardsFromAllDecks(const std::vector<std::string>& bodyguard_ids, const std::string& deck_id) override;

  // Saves go out one after the other, and are carried through also if nobody waits for them.
  Observable<Unit> SaveDeck(const std::string& deck_id, int selected_tab) override;
  Observable<Unit> SaveLentDeck(const std::string& deck_id, const DeckOverride& lent) override;
  void ReturnOwnDeck(const std::string& deck_id) override;
  Observable<Unit> UpdateSelectedDeckTab(const std::string& deck_id, int selected_tab) override;
  Observable<bool> HasValidDeck(const std::string& deck_id, int selected_tab) override;

  void Dispose() override;

 private:
  struct Entry {
    BehaviourSubject<Shared<DecksModel>> model;
    // The only one that it is for, if any. The backend knows it by that.
    std::optional<TrainingCageBattleDeckEdit> training_battle;
    // What the player has built, while he edits a lent deck in its place.
    std::vector<Deck> own_tabs;
    // A lent deck is saved in its place, for a battle that is being looked for.
    bool is_replaced = false;
    // Profiles from before these moments do not know what the backend has been told.
    Duration saved_at = Duration::min(), tab_sent_at = Duration::min();
    int tab_updates_under_way = 0;
  };
  struct Place {
    std::string deck_id;
    int tab;
  };

  void OnInitialise() override;

  void TakeProfile(const Shared<const PlayerProfile>& profile);
  void TakeKeptDeck(const KeptDeck& kept, const PlayerProfile& profile);
  bool IsNews(const std::string& deck_id, const Entry& deck) const;
  void RecalculateDeckLimits();
  int MaxPointsOf(const std::string& deck_id) const;

  // Null, and logged, if none is named.
  std::optional<Place> Locate(const std::string& deck_id, int tab, std::string_view operation) const;
  // It is made if there is none.
  Entry& DeckWith(const std::string& deck_id, int tabs = 1);
  DeckModel* TabAt(const Place& place);
  bool HasRoomIn(const DeckModel& tab) const;

  void ChangeWarlord(const std::string& warlord_id, const std::string& deck_id);
  void Fill(Entry& deck, const std::string& warlord_id, std::vector<Deck> line_ups);
  void Summarise(DeckModel& tab) const;
  void OnChanged(DeckModel& tab) const;
  void Tell(Entry& deck);

  Observable<Unit> InTurn(std::function<Observable<Unit>()> save);
  Observable<Unit> SaveNow(const Place& place);
  Observable<Unit> SaveLentNow(const Place& place, const Deck& lent);
  PlayerUpdateDecksRequest RequestFor(const Place& place);
  Observable<Unit> Send(const PlayerUpdateDecksRequest& request);
  void OnSaved(const PlayerUpdateDecksRequest& request);

  Need<IGameLogger> logger_{this};
  Need<GameStateRepository> repository_{this};
  Need<ITamsicApi> api_{this};
  Need<IErrorService> errors_{this};
  Need<ILoadingCounter> loading_{this};
  Need<Clock> clock_{this};
  Need<KeptDecks> kept_decks_{this};

  // The one that screens show, and the newest one, which knows the latest saves.
  Shared<const PlayerProfile> profile_, latest_profile_;
  Shared<const CardData> card_data_;
  std::map<std::string, Entry, std::less<>> decks_;

  std::string current_deck_id_;
  int current_deck_tab_ = 0;
  bool is_editing_ = false;
  DeckPurpose purpose_;
  DeckLimits limits_;

  Property<CharacterModels> card_items_;
  BehaviourSubject<int> max_deck_points_{limits_.points}, max_deck_slots_{limits_.slots};
  BehaviourSubject<std::string> added_bodyguard_{""};
  Property<bool> is_saving_;

  SubscriptionSlot warlord_change_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
