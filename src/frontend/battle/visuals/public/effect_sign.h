#pragma once

#include "engine/geometry/vectors.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Clock;

// On what lies on a card for as long as an effect is active: keeps its sign in line with those of the card's other
// effects, in columns from above, whichever come and go.
class EffectSign final : public Component {
 public:
  static void Describe(Fields<EffectSign>& fields);

 private:
  void OnEnable() override;
  void OnUpdate() override;

  Vec2 Place() const;

  Need<const Clock> clock_{this};
  // It moves away from where its parent has it.
  Ref<SceneObject> sign_;
};

}  // namespace OrvikGames::Tamsic
