/*
 * Reads a player's score, tier and place from a leaderboard, giving the place as a rank or a
 * percentage as the bracket demands.
 */
#include "frontend/events/campaigns/campaign_standing.h"

#include "api/records/leaderboards.h"
#include "foundation/types/element_at.h"

namespace OrvikGames::Tamsic {

CampaignStanding CampaignStanding::Of(const LiveEventLeaderboard* board, const std::string& player_id) {
  const LeaderboardEntry* const entry = board ? board->EntryOfPlayer(player_id) : nullptr;
  if (!entry) return {};
  CampaignStanding standing = {.player_score = entry->score, .tier = entry->tier};
  // A missing tier becomes index -1, which matches no bracket, so the score is kept without a
  // place.
  const LeaderboardBracket* const bracket = At(board->brackets, entry->tier.value_or(-1));
  if (!bracket) return standing;
  // Bounds of 0 and 10 give the percentile; 0 and 0 give the position.
  if (bracket->bracket.percentage_min > 0 || bracket->bracket.percentage_max > 0) {
    standing.position_percentage = entry->percentile_position;
  } else {
    standing.position = entry->position;
  }
  return standing;
}

}  // namespace OrvikGames::Tamsic
