#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/lifetime/delegate.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

struct ObjectivesButtonModel {
  bool objectives_badge = false;
  Delegate<> on_objectives_clicked;
};

// One place for an objective. An empty one gets its next objective at a moment; from then on, the objective in any
// other can be exchanged.
struct ObjectiveSlotModel {
  int slot_index = 0;
  bool has_objective = false;
  std::string asset_id, title, description;
  int xp_reward = 0, target_amount = 0, current_amount = 0;
  std::optional<Instant> next_objective_time;
  Delegate<> on_objective_slot_clicked;

  bool IsComplete() const { return current_amount >= target_amount; }
  bool IsClaimable() const { return has_objective && IsComplete(); }
  bool IsDue(Instant now) const { return next_objective_time && *next_objective_time <= now; }
};

struct ObjectivesScreenModel {
  std::vector<Shared<ObjectiveSlotModel>> objective_slots;
  bool hide_free_packs = false;
};

}  // namespace OrvikGames::Tamsic
