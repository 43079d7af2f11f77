#pragma once

#include "engine/lifetime/delegate.h"

namespace OrvikGames::Tamsic {

struct RewardModel;

// What a campaign pays once for some wins.
struct MilestonePrizeModel {
  Shared<RewardModel> reward_model;
  bool prize_claimed = false, can_claim = false, show_preview = false;
  int wins_required_to_claim = 0;  // how many are still missing
  Delegate<> on_preview_clicked, on_claim_clicked;
};

}  // namespace OrvikGames::Tamsic
