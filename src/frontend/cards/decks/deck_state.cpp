/*
 * Gathers what a deck screen needs into one DeckState, and works out how that deck looks once lent
 * cards, battle levels and defeats are counted in. DeckStates joins streams from the deck service,
 * the repository and the campaign save. Lend then takes such a state and either changes the
 * player's deck through the deck service or lays a changed copy over it. DeckCards turns the ids
 * of the resulting deck into card models, and holds only references to what it is given.
 */
#include "deck_state.h"

#include <algorithm>

#include "engine/reactive/reactive.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/types/element_at.h"
#include "frontend/contracts/i_live_event_service.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

// Stands in a deck for a card that there is no more. By its id it can be taken out.
Shared<const Character> Blank(const std::string& id, bool is_warlord) {
  // A copy, because the id and the warlord flag are written into it.
  auto blank = std::make_shared<Character>(*Character::EmptyCharacter());
  blank->id = id;
  blank->warlord = is_warlord;
  return blank;
}

// Copies are counted rather than looked for, as a lent deck may name a card more than once. If it
// names a card twice and the tab has it twice, 2 < 2 fails and nothing is added, so a deck that is
// already filled stays as it is when this runs again.
void PutInto(const DecksModel& decks, const DeckOverride& lent, IDeckService& service) {
  for (const Shared<DeckModel>& tab : decks.decks) {
    if (lent.warlord && tab->warlord != lent.warlord->id) service.SetWarlord(lent.warlord->id, decks.deck_id, true);
    for (const CardOverride& card : lent.bodyguard_deck) {
      const auto wanted = std::ranges::count(lent.bodyguard_deck, card.id, &CardOverride::id);
      if (std::ranges::count(tab->bodyguards, card.id) < wanted) {
        service.AddBodyguard(card.id, decks.deck_id, tab->tab_id);
      }
    }
  }
}

// Copying the DecksModel copies only the pointers to its tabs, so each tab is copied too before it
// is changed. Otherwise the lent cards would end up in the player's own deck. The lent deck must
// have a warlord, which is read here without a check.
Shared<DecksModel> Covered(const DecksModel& decks, const DeckOverride& lent) {
  const auto covered = std::make_shared<DecksModel>(decks);
  for (Shared<DeckModel>& tab : covered->decks) {
    tab = std::make_shared<DeckModel>(*tab);
    tab->warlord = lent.warlord->id;
    tab->bodyguards.clear();
    for (const CardOverride& card : lent.bodyguard_deck) tab->bodyguards.push_back(card.id);
  }
  return covered;
}

// Earlier versions saved a lent deck over the player's own, and so it stayed when the next battle lent none. A deck
// that he could have put together himself is his.
bool IsLeftOver(const DeckState& state, const DeckRules& rules) {
  const auto is_foreign = [&](const CardOverride& card) {
    const Shared<CharacterModel> own = WithId(state.cards, card.id);
    return !own || own->quantity <= 0;
  };
  // At least one lent card must be missing from the player's collection, and every tab must be
  // without changes, have the lent warlord and hold all the lent bodyguards. Further bodyguards in
  // a tab do not matter. The warlord is tested first because holds_it reads it.
  const auto comes_from = [&](const DeckOverride& lent) {
    const auto holds_it = [&](const Shared<DeckModel>& tab) {
      const auto holds = [&](const CardOverride& card) { return Holds(*tab, card.id); };
      return !tab->has_changes && tab->warlord == lent.warlord->id && std::ranges::all_of(lent.bodyguard_deck, holds);
    };
    return lent.warlord && (is_foreign(*lent.warlord) || std::ranges::any_of(lent.bodyguard_deck, is_foreign)) &&
           std::ranges::all_of(state.decks->decks, holds_it);
  };
  return rules.player &&
         std::ranges::any_of(rules.player->overrides, [&](const auto& entry) { return comes_from(entry.GetValue()); });
}

}  // namespace

bool CampaignProgress::IsDefeated(const std::string& card_id) const {
  return std::ranges::find(defeated, card_id) != defeated.end();
}

bool Holds(const DeckModel& tab, const std::string& card_id) {
  return tab.warlord == card_id || std::ranges::count(tab.bodyguards, card_id) > 0;
}

std::vector<std::string> DeckState::BoostedKeywords(Instant now) const {
  std::vector<std::string> keywords;
  for (const auto& [id, event] : live_events->live_events) {
    // The start belongs to the mission and the end does not: one from 10:00 to 12:00 counts at
    // 10:00 but no longer at 12:00.
    if (!event.mission || event.active_start_time > now || event.active_end_time <= now) continue;
    const std::vector<std::string>& more = event.mission->score_modifier_keywords;
    keywords.insert(keywords.end(), more.begin(), more.end());
  }
  return keywords;
}

Observable<Shared<const DeckState>> DeckStates::For(const DeckPurpose& purpose) {
  const auto combine = [](const Shared<DecksModel>& decks, const CharacterModels& cards, int points, int slots,
                          const Shared<const LiveEventsResponse>& live_events, const CampaignProgress& progress) {
    // Filled by position, in the order of the fields of DeckState. Points and slots are both int,
    // so the compiler would not notice if they were swapped.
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
  // Distinct needs the equality of CampaignProgress, so a save in which only other fields differ
  // passes nothing on.
  return live_events_->GetCampaignSaveData(LiveEventIdOf(purpose)) | Map(read) | Distinct();
}

Shared<const DeckOverride> DeckStates::FixedDeck(const DeckPurpose& purpose) {
  const DeckRules rules = RulesFor(purpose);
  // As long as no progress has arrived, difficulty 0 is taken.
  const DeckOverride* const lent =
      rules.LentDeck(PresentValue(ProgressIn(purpose)).value_or(CampaignProgress()).difficulty);
  // The pointer leads to the lent deck but shares ownership of rules.player, so the deck stays
  // alive after the local rules are gone.
  return IsFixed(lent) ? Shared<const DeckOverride>(rules.player, lent) : nullptr;
}

Shared<DecksModel> Lend(const DeckOverride* lent, const DeckRules& rules, const DeckState& state,
                        IDeckService& service) {
  const Shared<DecksModel>& decks = state.decks;
  const bool is_fixed = IsFixed(lent);
  // A fixed deck does not count as lent for the service, since it is never put into the player's
  // tabs. This comes before PutInto, so the service knows that the deck is lent before its cards
  // change.
  service.SetLent(decks->deck_id, lent && !is_fixed);
  if (lent && !is_fixed) {
    PutInto(*decks, *lent, service);
  } else if (IsLeftOver(state, rules)) {
    service.RecallOwnDeck(decks->deck_id);
  }
  return is_fixed ? Covered(*decks, *lent) : decks;
}

Shared<CharacterModel> DeckCards::Warlord(const std::string& id) const {
  return id.empty() ? nullptr : Find(id, /*is_warlord=*/true);
}

CharacterModels DeckCards::Bodyguards(const std::vector<std::string>& ids) const {
  CharacterModels models;
  // One model for each id, in the same order and with repeats, so positions match those in the
  // tab.
  for (const std::string& id : ids) models.push_back(Find(id, /*is_warlord=*/false));
  return models;
}

Shared<CharacterModel> DeckCards::Find(const std::string& id, bool is_warlord) const {
  const Shared<CharacterModel> card = WithId(cards_, id);
  // A blank takes the same way as a real card, so it too can come out as lent or defeated.
  return AsItFights(card ? card : std::make_shared<CharacterModel>(Blank(id, is_warlord)));
}

Shared<CharacterModel> DeckCards::AsItFights(const Shared<CharacterModel>& card) const {
  const bool is_defeated = progress_.IsDefeated(card->id);
  // The level of a lent card goes before the one that the rules set by rarity: lent at 30 where
  // the rules say 20, it fights at 30. A defeat is marked in either case.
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
  // A warlord is compared with the lent warlord alone, never with the bodyguards. The result
  // points into the lent deck and is valid only as long as that is.
  if (card.IsWarlord()) return lent_->warlord && lent_->warlord->id == card.id ? &*lent_->warlord : nullptr;
  const auto found = std::ranges::find(lent_->bodyguard_deck, card.id, &CardOverride::id);
  return found == lent_->bodyguard_deck.end() ? nullptr : &*found;
}

}  // namespace OrvikGames::Tamsic
