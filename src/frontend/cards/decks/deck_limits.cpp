/*
 * Works out the slots and points of a deck: the player's rank gives the base, and the rules of the
 * purpose then replace or scale it.
 */
#include "deck_limits.h"

#include <algorithm>

#include "api/records/card_data.h"

#include "deck_purpose.h"

namespace OrvikGames::Tamsic {
namespace {

// The last one serves for all ranks that the table does not know.
const Rank& RankAt(const CardData& data, int rank) {
  // With three ranks, rank 7 gives index 2 and rank -1 gives index 0. An empty table would put the
  // upper bound below the lower one, which clamp does not allow.
  return data.ranks[std::clamp(rank, 0, static_cast<int>(data.ranks.size()) - 1)];
}

int PointsUnder(const DeckRules& rules, int base) {
  if (!rules.player) return base;
  if (!rules.is_season) return rules.player->points_limit.value_or(base);
  // Cut to a whole number: 105 points times 1.5 give 157.
  return static_cast<int>(static_cast<float>(base) * rules.player->deck_points_multiplier.value_or(1));
}

}  // namespace

DeckLimits LimitsFor(const DeckPurpose& purpose, const CardData& data, int rank) {
  const Rank& reached = RankAt(data, rank);
  const DeckRules rules = RulesFor(purpose);
  DeckLimits limits = {.size = data.consts.max_deck_size, .slots = reached.slots};
  limits.points = PointsUnder(rules, data.consts.base_deck_points + reached.points);
  if (!rules.player || !rules.player->slots_limit) return limits;
  limits.slots = *rules.player->slots_limit;
  // With a size of 5 and a limit of 7 slots, the size grows to 7.
  if (purpose.live_event && purpose.live_event->campaign) limits.size = std::max(limits.size, limits.slots);
  return limits;
}

}  // namespace OrvikGames::Tamsic
