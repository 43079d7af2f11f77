#include "frontend/events/prizes/event_rewards.h"

#include "engine/reactive/reactive.h"
#include "frontend/rewards/reward_model.h"

namespace OrvikGames::Tamsic {

Observable<Shared<RewardModel>> EventRewards::CreateRewardModel(const Reward& reward, RewardLook) const {
  const auto model = std::make_shared<RewardModel>();
  model->reward_type = reward.type;
  model->asset_id = reward.id;
  model->amount = reward.count;
  return Return(model);
}

std::vector<Observable<Shared<RewardModel>>> EventRewards::CreateRewardModels(
    const std::vector<Reward>& rewards) const {
  std::vector<Observable<Shared<RewardModel>>> models;
  for (const Reward& reward : rewards) models.push_back(CreateRewardModel(reward));
  return models;
}

std::optional<Observable<Shared<PrizeItemModel>>> EventRewards::CreatePrizeItemModel(const Prize&, int) const {
  return {};
}

std::optional<Observable<Shared<PrizeItemModel>>> EventRewards::CreatePrizeItemModel(const LeaderboardPrize&,
                                                                                     int) const {
  return {};
}

Observable<Shared<MilestonePrizeModel>> EventRewards::CreateMilestonePrizeModel(const MilestonePrize&,
                                                                                const MilestoneState&, int,
                                                                                const BehaviourSubject<int>&,
                                                                                const std::string&,
                                                                                std::optional<int>) const {
  return {};
}

}  // namespace OrvikGames::Tamsic
