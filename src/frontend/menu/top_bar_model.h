#pragma once

#include "api/records/player_profile.h"
#include "engine/lifetime/delegate.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/template.h"

#include "stat_bar_view_model.h"

namespace OrvikGames::Tamsic {

// What experience needs to fly into the bar. The flight goes from the first object, which the badge lies below, to the
// second one.
struct XPRewardHandler {
  Ref<SceneObject> start, target;
  Ref<StatBarViewModel> stat_bar;
  Shared<const Template> reward_template;
};

struct TopBarModel {
  int coins = 0, gems = 0;
  int rank = 0;  // counts from 0
  PlayerRankProgress rank_progress;
  // The first honour rank; below 1 there are none.
  int honour_rank_unlock = 0;
  Delegate<const XPRewardHandler&> on_register_xp_handler;

  bool HasHonourRank() const { return honour_rank_unlock >= 1 && rank >= honour_rank_unlock; }
};

}  // namespace OrvikGames::Tamsic
