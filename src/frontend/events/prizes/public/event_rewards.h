#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/live_events.h"
#include "api/records/rewards.h"
#include "engine/container/need.h"
#include "engine/reactive/subject.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class ICollectionService;
class ICustomisationService;
class IStoreService;
class LiveEventRequests;
struct MilestonePrizeModel;
struct PrizeItemModel;
struct RewardModel;

// How a reward is shown, besides what it is.
struct RewardLook {
  bool always_hide_amount = false, prize_claimed = false, always_show_amount = false;
};

// Among the previews of milestones.
inline constexpr int no_preview = -1;

struct MilestoneState {
  bool prize_claimed = false, prize_claimable = false;
  int wins_required = 0;  // how many are still missing
};

// Makes models of what can be won in events. Each stream changes the one model in place and tells it again.
class EventRewards final : public HasNeeds {
 public:
  Observable<Shared<RewardModel>> CreateRewardModel(const Reward& reward, RewardLook look = {}) const;
  std::vector<Observable<Shared<RewardModel>>> CreateRewardModels(const std::vector<Reward>& rewards) const;

  // A row of a prize list. None for a band without positions. The position is that of the player or of his clan; -1
  // without one.
  std::optional<Observable<Shared<PrizeItemModel>>> CreatePrizeItemModel(const Prize& prize, int position) const;
  std::optional<Observable<Shared<PrizeItemModel>>> CreatePrizeItemModel(const LeaderboardPrize& prize,
                                                                         int position) const;

  // A prize for some wins in a campaign. Those of one screen share the previews: the index of the one that is open, or
  // `no_preview`.
  Observable<Shared<MilestonePrizeModel>> CreateMilestonePrizeModel(const MilestonePrize& prize,
                                                                    const MilestoneState& state, int prize_index,
                                                                    const BehaviourSubject<int>& previews,
                                                                    const std::string& event_id,
                                                                    std::optional<int> stage_index) const;

 private:
  Need<GameStateRepository> repository_{this};
  Need<ICollectionService> collection_{this};
  Need<IStoreService> store_{this};
  Need<LiveEventRequests> requests_{this};
};

}  // namespace OrvikGames::Tamsic
