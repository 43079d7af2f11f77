#pragma once

#include <optional>

#include "engine/routines/routine.h"
#include "engine/scene/ref.h"

namespace OrvikGames::Tamsic {

// Shows an effect for as long as the state "Animate" of its animator takes, and then removes it. Ends after the block
// time, or else with the effect. One without an animator stays as it is.
Routine PlayOneShot(Ref<SceneObject> effect, std::optional<float> block_time);
// Lets one that lasts play its end, and removes it after so many seconds, whether or not anybody waits for that.
void EndEffect(const Ref<SceneObject>& effect, float seconds);

}  // namespace OrvikGames::Tamsic
