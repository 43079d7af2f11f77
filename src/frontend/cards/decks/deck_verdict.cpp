/*
 * Decides whether a deck may fight and, if not, names the first fault and the cards to blame.
 * Judge goes through the warlord, then the bodyguards, then the limits on slots and points. Later
 * faults still mark their cards but do not replace the first.
 */
#include "deck_verdict.h"

#include <algorithm>

#include "foundation/types/element_at.h"

#include "deck_purpose.h"
#include "deck_state.h"

namespace OrvikGames::Tamsic {
namespace {

class DeckJudge {
 public:
  DeckJudge(const DeckModel& tab, const DeckState& state, const DeckRules& rules, const DeckOverride* lent)
      : tab_(tab), state_(state), rules_(rules), lent_(lent), warlord_(WithId(state.cards, tab.warlord)) {}

  DeckVerdict Judge() {
    // The other checks need a warlord to compare with, so without one they are left out and no
    // card is marked.
    if (!warlord_) return {.fault = "DECK_FAULT_WARLORD"};
    JudgeCard(warlord_);
    int size = 1;
    for (const std::string& id : tab_.bodyguards) {
      const Shared<CharacterModel> card = WithId(state_.cards, id);
      // One that there is no more stays at home.
      if (!card) continue;
      JudgeCard(card);
      ++size;
    }
    Limit("DECK_FAULT_SLOTS", size, state_.max_deck_slots);
    Limit("DECK_FAULT_POINTS", tab_.points, state_.max_deck_points);
    return std::move(verdict_);
  }

 private:
  void JudgeCard(const Shared<CharacterModel>& card) {
    // The order matters: a fallen card is refused even if it is lent, while a lent one skips the
    // checks on ownership, rules and rivals below.
    if (state_.progress.IsDefeated(card->id)) return Refuse("DECK_FAULT_FALLEN", card);
    if (IsLent(lent_, card->id)) return;
    if (card->quantity <= 0) return Refuse("DECK_FAULT_NOT_OWNED", card);
    // A warlord must lead and any other card must follow. A second warlord among the bodyguards
    // gives true == false and is refused.
    const bool is_in_place = card->IsWarlord() == (card == warlord_);
    if (!is_in_place || (rules_.player && !Admits(*rules_.player, *card, warlord_.get()))) {
      return Refuse("DECK_FAULT_RULES", card);
    }
    for (const std::string& id : card->DeckExclusions().characters) {
      if (!Holds(tab_, id)) continue;
      Refuse("DECK_FAULT_RIVALS", card, WithId(state_.cards, id));
      // Either of them may go.
      if (!IsLent(lent_, id)) Mark(id);
    }
  }

  void Refuse(const char* fault, const Shared<CharacterModel>& card, const Shared<CharacterModel>& rival = nullptr) {
    Mark(card->id);
    if (!verdict_.MayFight()) return;
    verdict_.fault = fault;
    verdict_.card = card;
    verdict_.rival = rival;
  }

  void Mark(const std::string& id) {
    if (std::ranges::find(verdict_.unfit, id) == verdict_.unfit.end()) verdict_.unfit.push_back(id);
  }

  // With 7 cards for 5 slots the excess is 2. No card is marked, since none in particular is to
  // blame.
  void Limit(const char* fault, int amount, int most) {
    if (amount <= most || !verdict_.MayFight()) return;
    verdict_.fault = fault;
    verdict_.excess = amount - most;
  }

  const DeckModel& tab_;
  const DeckState& state_;
  const DeckRules& rules_;
  const DeckOverride* const lent_;
  const Shared<CharacterModel> warlord_;
  DeckVerdict verdict_;
};

}  // namespace

bool DeckVerdict::IsUnfit(const CharacterModel* card) const {
  return card && std::ranges::find(unfit, card->id) != unfit.end();
}

DeckVerdict Judge(const DeckModel& tab, const DeckState& state, const DeckRules& rules, const DeckOverride* lent) {
  // A fixed deck is not the player's to change, so it gets the empty verdict, which lets it fight.
  return IsFixed(lent) ? DeckVerdict() : DeckJudge(tab, state, rules, lent).Judge();
}

}  // namespace OrvikGames::Tamsic
