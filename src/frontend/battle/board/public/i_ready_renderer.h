#pragma once

#include <optional>
#include <utility>
#include <vector>

#include "engine/routines/routine.h"
#include "engine/scene/ref.h"
#include "frontend/battle/models/team_model.h"

namespace OrvikGames::Tamsic {

class CardViewModel;

// By how much a multiplier changes, for each that does.
using MultiplierChanges = std::vector<std::pair<AttackType, float>>;

// Shows what has changed the multipliers of a team: lines from the source to the bars. Each of these ends when all of
// that has been seen.
class IReadyRenderer {
 public:
  virtual ~IReadyRenderer() = default;

  // From a place on the table.
  virtual Routine ShowReady(MultiplierChanges changes, int team_index, Ref<SceneObject> source,
                            std::optional<TraitModel> trait) = 0;
  // The card plays its part, too. Nothing if it is gone.
  virtual Routine ShowReady(AttackMultipliersDelta change, int team_index, Ref<CardViewModel> source_card,
                            std::optional<TraitModel> trait) = 0;
  virtual Routine ShowReady(AttackMultipliersDelta change, int team_index, int source_team_index,
                            std::optional<TraitModel> trait) = 0;
  virtual Routine ShowSpecialRuleReady(AttackMultipliersDelta change, int team_index, int source_team_index,
                                       TraitModel trait) = 0;
  virtual Routine ShowEndOfRoundReady(AttackMultipliersDelta change, int team_index) = 0;
};

}  // namespace OrvikGames::Tamsic
