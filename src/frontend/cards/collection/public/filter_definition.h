#pragma once

#include <functional>
#include <limits>
#include <string>
#include <vector>

#include "api/records/deck_rules.h"
#include "engine/reactive/subject.h"
#include "game/cards/character_model.h"

namespace OrvikGames::Tamsic {

class CardTexts;

enum class SortType { Cost, Name, Trait, Wounds, Melee, Psychic, Ranged, Upgrade, Wildcards };
enum class SortOrder { Ascending, Descending };

using CardPredicate = std::function<bool(const CharacterModel& card)>;

// Both ends belong to it.
struct ValueRange {
  static constexpr int unset_max = std::numeric_limits<int>::max();

  int min = 0, max = unset_max;

  bool IsSet() const { return min > 0 || max != unset_max; }
  bool Contains(int value) const { return value >= min && value <= max; }
  bool operator==(const ValueRange&) const = default;
};

// Whether the rules of a battle let the card into a deck under this warlord. What they say of single cards comes before
// all else. Without a warlord, they do not ask for his faction.
bool Admits(const DeckConfig& rules, const CharacterModel& card, const CharacterModel* warlord = nullptr);

// Which cards a list shows, and in which order. Whoever changes one publishes a copy.
struct FilterDefinition {
  // Invalid stands for any.
  Tamsic::Faction faction = Faction::Invalid;
  Tamsic::Allegiance allegiance = Allegiance::Invalid;
  Rarity required_rarity = Rarity::Invalid;
  Tamsic::SortOrder sort_order = SortOrder::Ascending;
  Tamsic::SortType sort_type = SortType::Cost;
  ValueRange points, wounds, melee, psychic, ranged;
  // The id of a group of traits, and what the player has typed; empty for any.
  std::string required_trait, keyword_search;
  // The rules of an event or a training battle.
  Shared<const DeckConfig> deck_config;

  // What the player has chosen by himself, without any rules.
  FilterDefinition WithoutDeckConfig() const;

  // Those that pass, in their order. The rules may let a card in that fails `additional`, but none that fails `first`.
  CharacterModels FilterCharacters(const CharacterModels& cards, const TraitTable& traits, const CardTexts& texts,
                                   const CardPredicate& additional = {}, const CardPredicate& first = {}) const;
  CharacterModels SortCharacters(CharacterModels cards, const TraitTable& traits, const CardTexts& texts) const;

  // Whether the filter dialog has anything set that hides cards.
  bool DisplayFilterActive() const;

  bool operator==(const FilterDefinition&) const = default;
};

// The filter of one list. The filter dialog publishes in it.
using FilterSubject = BehaviourSubject<Shared<FilterDefinition>>;

}  // namespace OrvikGames::Tamsic
