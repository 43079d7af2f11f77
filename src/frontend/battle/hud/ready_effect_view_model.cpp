#include "frontend/battle/hud/ready_effect_view_model.h"

namespace OrvikGames::Tamsic {

void ReadyEffectViewModel::Describe(Fields<ReadyEffectViewModel>&) {}

Routine ReadyEffectViewModel::PlayEffect(Ref<SceneObject>, bool, Ref<SceneObject>, bool, float,
                                         std::optional<TraitModel>) {
  co_return;
}

void ReadyEffectViewModel::TriggerBarVFX(const Ref<SceneObject>&, bool, float) {}

}  // namespace OrvikGames::Tamsic
