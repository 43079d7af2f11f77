#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "api/records/card_data.h"

// The world of the local server: all that is the same for every player. It never changes, but that its events take
// turns.
namespace OrvikGames::Tamsic::World {

struct FactionLore {
  Faction faction;
  Allegiance allegiance;
  std::string_view home, motto;
  // What its warlords have in common.
  std::string_view rule_title, rule, strength, weakness;
};

std::span<const FactionLore> Factions();
// An id that ends in the faction's name, such as "PACK_VHARN".
std::string IdFor(std::string_view prefix, Faction faction);

// Each comes in three levels.
enum class Trait { None, Shield, Mend, Venom, Dread, Challenge, Rally, Fury, Volley, Charge, MindSpike, Aim };

struct TraitEffect {
  Trait trait = Trait::None;
  int amount = 0;  // the number in its description
};
// None for the rules of warlords and the like.
TraitEffect EffectOf(std::string_view trait_id);

// The tokens that teams gather in a battle.
inline constexpr char omen_trait[] = "TOKEN_OMEN";

// The card database, in English.
const CardData& Cards();
// The same for players who read the language of this code. English stands in for those that the world lacks.
const CardData& CardsIn(std::string_view language);
// With those that are not live yet, of which players hear nothing.
const CardData& AllCardsIn(std::string_view language);
// For ids that the world itself has given. Throws std::logic_error for any other.
const Character& Card(std::string_view id);
// The ids of a faction's cards, or with Invalid of all, the cheapest of each faction first. Event cards, which only
// events bring, are not among them.
std::vector<std::string> CardsOf(Faction faction);
// The id of the card of this name. Throws std::logic_error if there is none.
const std::string& CardNamed(std::string_view name);

// How many honour ranks somebody of this rank has: from a certain rank on, each is also one of these.
int HonourRankAt(int rank);

// The wildcard for any card of a rarity, or only for those of one faction.
std::string WildcardFor(Rarity rarity, Faction faction = Faction::Invalid);
// How many of each wildcard a player can hold.
const Amounts& WildcardLimits();

}  // namespace OrvikGames::Tamsic::World
