/*
 * Turns a card into a row of keys and compares two rows from front to back until one key differs.
 * The keys are made for an ascending list; a descending one reverses the result in ComesBefore, so
 * a value that has to hold its place in both directions is chosen with direction_ in it. The texts
 * are only pointed to, so the traits and CardTexts have to outlive the keys.
 */
#include "card_comparer.h"

#include "frontend/cards/collection/card_texts.h"

namespace OrvikGames::Tamsic {

CardComparer::CardComparer(SortType type, SortOrder order, const TraitTable& traits, const CardTexts& texts)
    : type_(type), direction_(order == SortOrder::Ascending ? 1 : -1), traits_(traits), texts_(texts) {}

CardComparer::Keys CardComparer::KeysOf(const CharacterModel& card) const {
  const bool is_owned = card.quantity > 0;
  const std::array<long long, 3> values = ValuesOf(card);
  // Cards not owned come last when ascending and first when descending. By upgrade they come last
  // both ways: descending gives them -1 against 0, and the reversal puts that at the end.
  const long long ownership = is_owned ? 0 : type_ == SortType::Upgrade ? direction_ : 1;
  // These settle ties. Owned warlords come before other owned cards, cards not owned go by unlock
  // tier, and the minus sign puts higher points first.
  return {.values = {ownership, values[0], values[1], values[2]},
          .text = TextOf(card),
          .further_values = {is_owned ? !card.IsWarlord() : card.unlock_tier, -static_cast<long long>(card.points),
                             -static_cast<long long>(card.faction)},
          .id = &texts_.WordsOf(card).id_key};
}

int CardComparer::Compare(const Keys& first, const Keys& second) {
  if (const auto order = first.values <=> second.values; order != 0) return order < 0 ? -1 : 1;
  if (first.text && second.text) {
    if (const int order = first.text->compare(*second.text); order != 0) return order;
  }
  if (const auto order = first.further_values <=> second.further_values; order != 0) return order < 0 ? -1 : 1;
  return first.id->compare(*second.id);
}

bool CardComparer::AreAlike(const CharacterModel& first, const CharacterModel& second) const {
  const Keys keys = KeysOf(first), others = KeysOf(second);
  // Compare skips the text if one card has none, so a card with a text and one without could seem
  // equal here and still fall differently beside a third.
  return !keys.text == !others.text && Compare(keys, others) == 0;
}

std::array<long long, 3> CardComparer::ValuesOf(const CharacterModel& card) const {
  // Cards without this attack come last in both directions.
  const auto attack = [this](int points) { return std::array<long long, 3>{points == 0 && direction_ > 0, points}; };
  switch (type_) {
    case SortType::Cost:
      return {card.points};
    case SortType::Wounds:
      return {card.Wounds()};
    case SortType::Melee:
      return attack(card.MeleeAttackPoints());
    case SortType::Psychic:
      return attack(card.PsychicAttackPoints());
    case SortType::Ranged:
      return attack(card.RangedAttackPoints());
    case SortType::Upgrade: {
      const int available = card.NumAvailableUpgrades();
      // Cards with nothing available come last both ways, and more available upgrades come first
      // both ways: 3 and 1 become -3 and -1 ascending, 3 and 1 descending, which is then reversed.
      // Only num_upgrades turns with the direction.
      return {direction_ * (available == 0), card.num_upgrades, -direction_ * available};
    }
    case SortType::Wildcards:
      // With 10 cards needed and 7 owned the value is 3, so the card closest to its upgrade leads
      // an ascending list.
      return {!card.IsWildcardUpgradeable(), card.CardsNeededToUpgrade() - card.Owned()};
    default:
      return {};
  }
}

const std::string* CardComparer::TextOf(const CharacterModel& card) const {
  if (type_ == SortType::Name) return &texts_.WordsOf(card).name;
  const TraitData* const trait = type_ == SortType::Trait ? traits_.Find(card.AchievedTrait()) : nullptr;
  return trait ? &trait->title : nullptr;
}

}  // namespace OrvikGames::Tamsic
