/*
 * Registers for the reward tile what RewardParts describes, and adds no fields of its own.
 */
#include "frontend/rewards/reward_view_model.h"

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

void RewardViewModel::Describe(Fields<RewardViewModel>& fields) {
  fields.Inherit<RewardParts>();
}

}  // namespace OrvikGames::Tamsic
