/*
 * Holds four whole-number settings of the battle pass, together with their path and the names that
 * tie them to a record.
 */
#pragma once

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

struct BattlepassConfiguration {
  using ComparedByValue = void;

  static constexpr char path[] = "/liveEvents/battlepass";

  int end_time_display = 0;  // in seconds, as the others
  int unlock_rank = 0;
  int upsell_reward_reached_cooldown = 0, upsell_completed_current_levels_cooldown = 0;

  // A new setting needs an entry here too, since a member alone has no name in the record.
  static void Describe(Fields<BattlepassConfiguration>& fields) {
    using Self = BattlepassConfiguration;
    fields("endTimeDisplay", &Self::end_time_display)("unlockRank", &Self::unlock_rank);
    fields("upsellRewardReachedCooldown", &Self::upsell_reward_reached_cooldown);
    fields("upsellCompletedCurrentLevelsCooldown", &Self::upsell_completed_current_levels_cooldown);
  }
};

}  // namespace OrvikGames::Tamsic
