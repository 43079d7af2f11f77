/*
 * Describes the rules and overrides for building decks, and looks up the card level that an
 * override sets for a rarity. DecksConfig brings together the player's rules, the opponent's and
 * the level overrides.
 */
#include "api/records/deck_rules.h"

namespace OrvikGames::Tamsic {

void CardOverride::Describe(Fields<CardOverride>& fields) {
  fields("id", &CardOverride::id)("currentLevel", &CardOverride::current_level);
}

void DeckOverride::Describe(Fields<DeckOverride>& fields) {
  using Self = DeckOverride;
  fields("warlord", &Self::warlord)("bodyguardDeck", &Self::bodyguard_deck)("allowEditing", &Self::allow_editing);
}

void DeckConfig::Describe(Fields<DeckConfig>& fields) {
  using Self = DeckConfig;
  fields("faction", &Self::faction)("keyword", &Self::keyword)("attackType", &Self::attack_type);
  fields("includeChars", &Self::include_chars)("excludeChars", &Self::exclude_chars);
  fields("minPointsCost", &Self::min_points_cost)("maxPointsCost", &Self::max_points_cost);
  fields("pointsLimit", &Self::points_limit)("slotsLimit", &Self::slots_limit);
  fields("warlordFactionOnly", &Self::warlord_faction_only)("overrides", &Self::overrides);
  fields("globalOverride", &Self::global_override)("cardDeath", &Self::card_death);
  fields("deckPointsMultiplier", &Self::deck_points_multiplier);
}

// Uses the rarity's numeric value as an index, so it must lie between 0 and 4. The value 3 gives
// epic, and 0 gives level 0.
int CardLevelOverrides::LevelFor(Rarity rarity) const {
  // The order has to follow the values of Rarity; a new or moved rarity needs the same change
  // here.
  const int levels[] = {0, common, rare, epic, legendary};
  return levels[static_cast<int>(rarity)];
}

void CardLevelOverrides::Describe(Fields<CardLevelOverrides>& fields) {
  using Self = CardLevelOverrides;
  // Unlike the other keys here, these start with a capital letter.
  fields("Common", &Self::common)("Rare", &Self::rare)("Epic", &Self::epic)("Legendary", &Self::legendary);
}

void DecksConfig::Describe(Fields<DecksConfig>& fields) {
  using Self = DecksConfig;
  fields("player", &Self::player)("opponent", &Self::opponent)("cardLevelOverrides", &Self::card_level_overrides);
}

}  // namespace OrvikGames::Tamsic
