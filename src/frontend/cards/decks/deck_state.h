#pragma once

#include <string>
#include <vector>

#include "engine/container/need.h"
#include "engine/reactive/combining.h"
#include "engine/reactive/timing.h"
#include "frontend/cards/collection/filter_definition.h"
#include "frontend/contracts/i_deck_service.h"

#include "deck_purpose.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class ILiveEventService;

// How far the player has come in the campaign that the deck is for.
struct CampaignProgress {
  int difficulty = 0;
  std::vector<std::string> defeated;

  bool IsDefeated(const std::string& card_id) const;
  bool operator==(const CampaignProgress&) const = default;
};

bool Holds(const DeckModel& tab, const std::string& card_id);

// All that both deck screens show, at one moment.
struct DeckState {
  Shared<DecksModel> decks;
  CharacterModels cards;
  int max_deck_points = 0, max_deck_slots = 0;
  Shared<const LiveEventsResponse> live_events;
  CampaignProgress progress;

  // Of the missions that run now.
  std::vector<std::string> BoostedKeywords(Instant now) const;
};

class DeckStates final : public HasNeeds {
 public:
  // Now, then at each change.
  Observable<Shared<const DeckState>> For(const DeckPurpose& purpose);
  // The lent deck that fights in place of the player's own at this moment, or null.
  Shared<const DeckOverride> FixedDeck(const DeckPurpose& purpose);

 private:
  Observable<CampaignProgress> ProgressIn(const DeckPurpose& purpose);

  Need<IDeckService> decks_{this};
  Need<ILiveEventService> live_events_{this};
  Need<GameStateRepository> repository_{this};
};

// Whoever waits for the first value gets it at once. Of a burst of later ones only the last passes, in time for the
// frame that is being made.
inline auto OncePerFrame() {
  return []<class T>(const Observable<T>& source) { return Merge(source | First(), source | Skip(1) | Debounce(0ms)); };
}

// The deck that is to fight: the player's own, with the cards that are put into each tab of it, or one that lies over
// it for as long as it is looked at. Where a deck was lent before, he gets his own back.
Shared<DecksModel> Lend(const DeckOverride* lent, const DeckRules& rules, const DeckState& state,
                        IDeckService& service);

// The cards of a deck as they will fight: some are lent, or fight at another level than that of the player's own.
class DeckCards {
 public:
  // All of it must outlive this.
  DeckCards(const CharacterModels& cards, const DeckRules& rules, const DeckOverride* lent,
            const CampaignProgress& progress)
      : cards_(cards), rules_(rules), lent_(lent), progress_(progress) {}

  // Null without an id.
  Shared<CharacterModel> Warlord(const std::string& id) const;
  CharacterModels Bodyguards(const std::vector<std::string>& ids) const;
  // The same model where the battle changes nothing.
  Shared<CharacterModel> AsItFights(const Shared<CharacterModel>& card) const;

 private:
  Shared<CharacterModel> Find(const std::string& id, bool is_warlord) const;
  const CardOverride* LentCard(const CharacterModel& card) const;

  const CharacterModels& cards_;
  const DeckRules& rules_;
  const DeckOverride* const lent_;
  const CampaignProgress& progress_;
};

}  // namespace OrvikGames::Tamsic
