#include "deck_state.h"

#include <algorithm>

#include "engine/reactive/reactive.h"
#include "foundation/types/element_at.h"
#include "frontend/contracts/i_live_event_service.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

// Stands in a deck for a card that there is no more. By its id it can be taken out.
Shared<const Character> Blank(const std::string& id, bool is_warlord) {
  auto blank = std::make_shared<Character>(*Character::EmptyCharacter());
  blank->id = id;
  blank->warlord = is_warlord;
  return blank;
}

}  // namespace

bool CampaignProgress::IsDefeated(const std::string& card_id) const {
  return std::ranges::find(defeated, card_id) != defeated.end();
}

std::vector<std::string> DeckState::BoostedKeywords(Instant now) const {
  std::vector<std::string> keywords;
  for (const auto& [id, event] : live_events->live_events) {
    if (!event.mission || event.active_start_time > now || event.active_end_time <= now) continue;
    const std::vector<std::string>& more = event.mission->score_modifier_keywords;
    keywords.insert(keywords.end(), more.begin(), more.end());
  }
  return keywords;
}

Observable<Shared<const DeckState>> DeckStates::For(const DeckPurpose& purpose) {
  const auto combine = [](const Shared<DecksModel>& decks, const CharacterModels& cards, int points, int slots,
                          const Shared<const LiveEventsResponse>& live_events, const CampaignProgress& progress) {
    return std::make_shared<const DeckState>(DeckState{decks, cards, points, slots, live_events, progress});
  };
  return CombineLatest(decks_->EnsureDeckObservable(DeckIdOf(purpose)), decks_->CardItems(),
                       decks_->MaxDeckPointsObservable(), decks_->MaxDeckSlotsObservable(), repository_->LiveEvents(),
                       ProgressIn(purpose), combine);
}

Observable<CampaignProgress> DeckStates::ProgressIn(const DeckPurpose& purpose) {
  const auto read = [](const Shared<const LiveEventCampaignSaveData>& save) {
    return save ? CampaignProgress{save->difficulty_level, save->defeated_characters} : CampaignProgress();
  };
  return live_events_->GetCampaignSaveData(LiveEventIdOf(purpose)) | Map(read) | Distinct();
}

std::vector<std::string> Lend(const DeckOverride* lent, const DecksModel& decks, IDeckService& service) {
  service.SetLent(decks.deck_id, lent != nullptr);
  if (!lent) return {};
  std::vector<std::string> ids;
  if (lent->warlord) ids.push_back(lent->warlord->id);
  for (const CardOverride& card : lent->bodyguard_deck) ids.push_back(card.id);
  for (const Shared<DeckModel>& tab : decks.decks) {
    if (lent->warlord && tab->warlord != lent->warlord->id) service.SetWarlord(lent->warlord->id, decks.deck_id, true);
    for (const CardOverride& card : lent->bodyguard_deck) {
      const auto wanted = std::ranges::count(lent->bodyguard_deck, card.id, &CardOverride::id);
      if (std::ranges::count(tab->bodyguards, card.id) < wanted) {
        service.AddBodyguard(card.id, decks.deck_id, tab->tab_id);
      }
    }
  }
  return ids;
}

Shared<CharacterModel> DeckCards::Warlord(const std::string& id) const {
  return id.empty() ? nullptr : Find(id, /*is_warlord=*/true);
}

CharacterModels DeckCards::Bodyguards(const std::vector<std::string>& ids) const {
  CharacterModels models;
  for (const std::string& id : ids) models.push_back(Find(id, /*is_warlord=*/false));
  return models;
}

Shared<CharacterModel> DeckCards::Find(const std::string& id, bool is_warlord) const {
  const Shared<CharacterModel> card = WithId(cards_, id);
  return AsItFights(card ? card : std::make_shared<CharacterModel>(Blank(id, is_warlord)));
}

Shared<CharacterModel> DeckCards::AsItFights(const Shared<CharacterModel>& card) const {
  const bool is_defeated = progress_.IsDefeated(card->id);
  if (const CardOverride* const lent = LentCard(*card)) {
    return std::make_shared<CharacterModel>(card->character, lent->current_level, true, is_defeated);
  }
  if (rules_.card_levels) {
    const int level = rules_.card_levels->LevelFor(card->rarity);
    return std::make_shared<CharacterModel>(card->character, level, false, is_defeated);
  }
  return is_defeated ? std::make_shared<CharacterModel>(card->character, false, true) : card;
}

const CardOverride* DeckCards::LentCard(const CharacterModel& card) const {
  if (!lent_) return nullptr;
  if (card.IsWarlord()) return lent_->warlord && lent_->warlord->id == card.id ? &*lent_->warlord : nullptr;
  const auto found = std::ranges::find(lent_->bodyguard_deck, card.id, &CardOverride::id);
  return found == lent_->bodyguard_deck.end() ? nullptr : &*found;
}

}  // namespace OrvikGames::Tamsic
