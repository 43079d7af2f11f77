#pragma once

#include <optional>
#include <vector>

#include "engine/geometry/ray.h"
#include "engine/lifetime/subscription.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class Canvases;
class Collider;
class Input;

// Lets the pointer reach what stands in the world: of the colliders beneath it the nearest, where no canvas takes it
// first.
class Colliders final {
 public:
  Colliders(Input& input, const Canvases& canvases);

  SceneObject* HitAt(Vec2 position) const;
  Subscription Add(Collider& collider);

 private:
  const Canvases& canvases_;
  std::vector<Collider*> colliders_;
  Subscription hits_;
};

// Makes its object take the pointer: within a box, or if it has no size, within the object's rectangle. Switched off,
// it lets the pointer through; a press that it has taken still ends with its drag and its release.
class Collider final : public Component {
 public:
  static void Describe(Fields<Collider>& fields);

  // How far along the ray it is met.
  std::optional<float> Meet(const Ray& ray) const;

 private:
  void OnEnable() override;

  Need<Colliders> colliders_{this};
  Vec3 centre_, size_;
};

}  // namespace OrvikGames::Tamsic
