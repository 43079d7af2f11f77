/*
 * Registers the two components of the reward flights with the game, so that scenes can use them.
 */
#include "frontend/home/flights/install.h"

#include "engine/scene/installation.h"

#include "reward_controller.h"
#include "trophy_reward_view_model.h"

namespace OrvikGames::Tamsic {

void InstallFlights(Installation& game) {
  game.Components<RewardController, TrophyRewardViewModel>();
}

}  // namespace OrvikGames::Tamsic
