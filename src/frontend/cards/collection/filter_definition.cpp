/*
 * Decides which cards a list shows and puts them in order. FilterCharacters runs each card through
 * the caller's predicates, the rules of a battle and the player's own choices, and keeps the
 * incoming order; SortCharacters is a separate step. Both pass shared pointers along, so the card
 * models themselves are not copied.
 */
#include "frontend/cards/collection/filter_definition.h"

#include <algorithm>
#include <numeric>

#include "frontend/cards/collection/card_texts.h"

#include "card_comparer.h"
#include "merge_sort.h"

namespace OrvikGames::Tamsic {
namespace {

bool Contains(const std::vector<std::string>& list, const std::string& entry) {
  return std::ranges::find(list, entry) != list.end();
}

bool HasOneOf(const CharacterModel& card, const std::vector<std::string>& keywords) {
  return std::ranges::any_of(card.Keywords(), [&](const std::string& keyword) { return Contains(keywords, keyword); });
}

// An attack name other than these three asks for nothing, so the card passes.
bool HasAttack(const CharacterModel& card, const std::string& attack) {
  if (attack == "melee") return card.MeleeAttackPoints() > 0;
  if (attack == "ranged") return card.RangedAttackPoints() > 0;
  if (attack == "psychic") return card.PsychicAttackPoints() > 0;
  return true;
}

// Each entry of keyword is a group of which the card needs one, and every group must be met: with
// {a, b} and {c}, a card with b and c fits, one with a and b does not. A missing cost limit falls
// back to the card's own points, which makes that comparison true.
bool Fits(const DeckConfig& rules, const CharacterModel& card) {
  return (rules.faction.empty() || Contains(rules.faction, NameOf(card.faction))) &&
         std::ranges::all_of(rules.keyword, [&](const auto& keywords) { return HasOneOf(card, keywords); }) &&
         std::ranges::all_of(rules.attack_type, [&](const auto& attack) { return HasAttack(card, attack); }) &&
         card.points >= rules.min_points_cost.value_or(card.points) &&
         card.points <= rules.max_points_cost.value_or(card.points);
}

// Without a warlord, or with one whose faction is Invalid, every card passes, and so does a card
// that is itself a warlord.
bool IsLoyalTo(const CharacterModel* warlord, const CharacterModel& card) {
  return !warlord || warlord->faction == Faction::Invalid || card.IsWarlord() || card.faction == warlord->faction;
}

// What the player has asked for, made ready for many cards.
class Choice {
 public:
  // Keeps references, so the filter, traits and texts must outlive it. The search text is put in
  // small letters once here, not for each card.
  Choice(const FilterDefinition& filter, const TraitTable& traits, const CardTexts& texts)
      : filter_(filter), traits_(traits), texts_(texts), search_(texts.InSmallLetters(filter.keyword_search)) {}

  bool Accepts(const CharacterModel& card) const {
    return IsAnyOr(filter_.allegiance, card.allegiance) && IsAnyOr(filter_.faction, card.faction) &&
           IsAnyOr(filter_.required_rarity, card.rarity) && IsInRanges(card) && HasTrait(card) && IsFound(card);
  }

 private:
  template <class Enum>
  static bool IsAnyOr(Enum wanted, Enum value) {
    return wanted == Enum::Invalid || wanted == value;
  }

  bool IsInRanges(const CharacterModel& card) const {
    const auto is_in = [&card](const ValueRange& range, auto value) {
      // An unset range skips the check, since its min of 0 would turn away a negative value.
      return !range.IsSet() || range.Contains(std::invoke(value, card));
    };
    return is_in(filter_.points, &CharacterModel::points) && is_in(filter_.wounds, &CharacterModel::Wounds) &&
           is_in(filter_.melee, &CharacterModel::MeleeAttackPoints) &&
           is_in(filter_.psychic, &CharacterModel::PsychicAttackPoints) &&
           is_in(filter_.ranged, &CharacterModel::RangedAttackPoints);
  }

  bool HasTrait(const CharacterModel& card) const {
    const std::string& wanted = filter_.required_trait;
    return wanted.empty() || card.PrimaryTraitGroupId(traits_) == wanted ||
           card.SecondaryTraitGroupId(traits_) == wanted;
  }

  // An id counts only as it is typed.
  bool IsFound(const CharacterModel& card) const {
    return search_.empty() || texts_.WordsOf(card).searched.find(search_) != std::string::npos ||
           card.id.find(filter_.keyword_search) != std::string::npos;
  }

  const FilterDefinition& filter_;
  const TraitTable& traits_;
  const CardTexts& texts_;
  const std::string search_;
};

}  // namespace

bool Admits(const DeckConfig& rules, const CharacterModel& card, const CharacterModel* warlord) {
  // Inclusion wins over exclusion: an id in both lists is let in, whatever its faction, keywords
  // or cost.
  if (Contains(rules.include_chars, card.id)) return true;
  return !Contains(rules.exclude_chars, card.id) && Fits(rules, card) &&
         (!rules.warlord_faction_only || IsLoyalTo(warlord, card));
}

FilterDefinition FilterDefinition::WithoutDeckConfig() const {
  FilterDefinition copy = *this;
  copy.deck_config = nullptr;
  return copy;
}

CharacterModels FilterDefinition::FilterCharacters(const CharacterModels& cards, const TraitTable& traits,
                                                   const CardTexts& texts, const CardPredicate& additional,
                                                   const CardPredicate& first) const {
  const Choice choice(*this, traits, texts);
  const auto passes = [&](const Shared<CharacterModel>& card) {
    if (first && !first(*card)) return false;
    // A card that the rules name also skips additional and the player's own choices. Admits alone
    // could not tell it from one that merely fits.
    if (deck_config && Contains(deck_config->include_chars, card->id)) return true;
    // No warlord is passed, so warlord_faction_only turns nobody away here.
    if (deck_config && !Admits(*deck_config, *card)) return false;
    return (!additional || additional(*card)) && choice.Accepts(*card);
  };
  CharacterModels passed;
  std::ranges::copy_if(cards, std::back_inserter(passed), passes);
  return passed;
}

CharacterModels FilterDefinition::SortCharacters(CharacterModels cards, const TraitTable& traits,
                                                 const CardTexts& texts) const {
  const CardComparer comparer(sort_type, sort_order, traits, texts);
  // Worked out once per card, as a sort may compare the same card many times.
  std::vector<CardComparer::Keys> keys;
  keys.reserve(cards.size());
  for (const Shared<CharacterModel>& card : cards) keys.push_back(comparer.KeysOf(*card));

  std::vector<std::size_t> order(cards.size());
  std::iota(order.begin(), order.end(), std::size_t{0});
  // Sorts places rather than cards, so that keys still match by index. Cards that compare equal
  // stay in the order they came in.
  MergeSort(order, [&](std::size_t left, std::size_t right) { return comparer.ComesBefore(keys[left], keys[right]); });

  CharacterModels sorted;
  sorted.reserve(cards.size());
  for (const std::size_t place : order) sorted.push_back(std::move(cards[place]));
  return sorted;
}

// Faction, allegiance, search text and deck rules do not count here, so a list can be narrowed
// while this is false.
bool FilterDefinition::DisplayFilterActive() const {
  return points.IsSet() || wounds.IsSet() || melee.IsSet() || psychic.IsSet() || ranged.IsSet() ||
         !required_trait.empty() || required_rarity != Rarity::Invalid;
}

}  // namespace OrvikGames::Tamsic
