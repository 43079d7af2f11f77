/*
 * Turns the reward of one battle into the model stream that the training screens show, marked as
 * claimed or not by the given standing.
 */
#include "cage_prizes.h"

#include "foundation/types/element_at.h"
#include "frontend/events/prizes/event_rewards.h"

#include "cage_standings.h"

namespace OrvikGames::Tamsic {

std::optional<Observable<Shared<RewardModel>>> PrizeFor(const EventRewards& rewards, const CageStanding& cage,
                                                        int battle) {
  // The index may lie outside the cage: for a cage without battles, the faction screen asks for
  // -1.
  const TrainingCageBattle* const facts = At(cage.cage->battles, battle);
  if (!facts || !facts->reward) return {};
  return rewards.CreateRewardModel(*facts->reward,
                                   {.always_hide_amount = true, .prize_claimed = cage.IsPrizeClaimed(battle)});
}

}  // namespace OrvikGames::Tamsic
