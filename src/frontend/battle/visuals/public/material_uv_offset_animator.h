#pragma once

#include "engine/geometry/vectors.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Clock;
class Renderer;

// Lets a texture run over what it lies on, in game time.
class MaterialUvOffsetAnimator final : public Component {
 public:
  static void Describe(Fields<MaterialUvOffsetAnimator>& fields);

 private:
  void OnStart() override;
  void OnUpdate() override;

  bool HasMaterial() const;

  Need<const Clock> clock_{this};
  Ref<Renderer> mesh_renderer_;
  // In shares of the texture per second.
  float u_speed_ = 0, v_speed_ = 0;
  Vec2 offset_;
};

}  // namespace OrvikGames::Tamsic
