/*
 * Counts the milestone prizes that are reached and claimed, and finds the last that can be
 * claimed.
 */
#include "frontend/events/campaigns/campaign_milestones.h"

#include <algorithm>

#include "api/records/live_event_progress.h"

namespace OrvikGames::Tamsic {

CampaignMilestones CampaignMilestones::Of(const Campaign& campaign, const LiveEventCampaignSaveData* save) {
  if (!campaign.milestone_prizes) return {};
  const int count = static_cast<int>(campaign.milestone_prizes->size());
  CampaignMilestones milestones = {.has_prizes = true, .count = count};
  if (!save) return milestones;
  milestones.num_claimed = std::clamp(save->milestone_prizes_claimed, 0, count);
  for (int i = 0; i < count; ++i) {
    const bool is_claimed = i < milestones.num_claimed;
    const bool is_reached = (*campaign.milestone_prizes)[i].wins_required <= save->num_wins;
    // A claimed prize counts as reached whatever the wins say. With 5 wins, 1 claimed, and prizes
    // at 1, 3 and 6 wins, 2 are reached and index 1 is the last claimable.
    if (is_claimed || is_reached) ++milestones.num_reached;
    if (is_reached && !is_claimed) milestones.last_claimable = i;
  }
  return milestones;
}

}  // namespace OrvikGames::Tamsic
