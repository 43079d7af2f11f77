#pragma once

#include <optional>

namespace OrvikGames::Tamsic {

struct Campaign;
struct LiveEventCampaignSaveData;

// How far the player has come among the prizes for wins. They are claimed in their order.
struct CampaignMilestones {
  // Without save data nothing is reached.
  static CampaignMilestones Of(const Campaign& campaign, const LiveEventCampaignSaveData* save);

  bool HasClaimedAll() const { return has_prizes && num_claimed == count; }
  bool HasClaimablePrize() const { return last_claimable.has_value(); }
  // The first that is not claimed yet.
  std::optional<int> Next() const { return num_claimed < count ? std::optional(num_claimed) : std::nullopt; }

  bool has_prizes = false;  // the campaign lists such prizes, be it none
  int count = 0, num_claimed = 0;
  int num_reached = 0;  // with those that are claimed
  std::optional<int> last_claimable;
};

}  // namespace OrvikGames::Tamsic
