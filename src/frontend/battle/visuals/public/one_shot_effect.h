#pragma once

#include <optional>

#include "engine/routines/routine.h"
#include "engine/scene/ref.h"

namespace OrvikGames::Tamsic {

// Shows a hidden effect after that delay, for as long as the state "Animate" of its animator takes, and then removes
// it. Ends after the block time, or else with the effect. One without an animator stays as it is: it belongs to whoever
// has made it.
Routine PlayOneShot(Ref<SceneObject> effect, float delay, std::optional<float> block_time, bool is_enemy_team);

}  // namespace OrvikGames::Tamsic
