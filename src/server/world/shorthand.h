#pragma once

#include <string>
#include <string_view>

#include "api/records/deck_rules.h"
#include "api/records/rewards.h"
#include "foundation/types/constants.h"
#include "server/world/cards.h"

// Lets the tables of the world read like sentences.
namespace OrvikGames::Tamsic::World {

// Spans, in the seconds that the wire uses.
inline constexpr int minute = 60, hour = 60 * minute, day = 24 * hour;

// Says things in one of the languages of the world. English stands in for those that it lacks.
class Speech {
 public:
  explicit Speech(std::string_view language) : is_german_(language == "de") {}

  std::string operator()(std::string_view english, std::string_view german) const {
    return std::string(is_german_ ? german : english);
  }

 private:
  bool is_german_;
};

inline Reward Coins(int count) {
  return {RewardType::Currency, CurrencyIds::coins, count};
}
inline Reward Gems(int count) {
  return {RewardType::Currency, CurrencyIds::gems, count};
}
inline Reward Copies(int count, std::string_view name) {
  return {RewardType::Character, CardNamed(name), count};
}
inline Reward Wildcards(int count, Rarity rarity) {
  return {RewardType::Wildcard, WildcardFor(rarity), count};
}
inline Reward One(RewardType type, std::string id) {
  return {type, std::move(id), 1};
}
inline Reward PackOf(Faction faction) {
  return One(RewardType::Pack, IdFor("PACK_", faction));
}

inline DeckConfig Only(Faction faction) {
  return {.faction = {NameOf(faction)}};
}
// The first warlord of a faction with its cheapest cards.
DeckOverride LentDeck(Faction faction, std::size_t bodyguards, int level);

}  // namespace OrvikGames::Tamsic::World
