/*
 * Finds the object in the world that lies beneath the pointer. A collider registers with Colliders
 * while it is enabled; for a position, HitAt sends a ray from the camera that shows the collider,
 * and Meet tests it in the collider's own space.
 */
#include "engine/space/collider.h"

#include <utility>

#include "engine/input/input.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvases.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr int after_canvases = -1;

// The one that shows the object.
const Camera* CameraOf(const SceneObject& object, const Canvases& canvases) {
  const Canvas* const canvas = object.FindAbove<Canvas>();
  // An object below a canvas depends on that canvas's camera alone: if it has none, the world
  // camera does not step in.
  const Camera* const camera = canvas ? canvas->GetCamera() : canvases.WorldCamera();
  return camera && camera->IsActiveAndEnabled() ? camera : nullptr;
}

}  // namespace

Colliders::Colliders(Input& input, const Canvases& canvases)
    : canvases_(canvases),
      hits_(input.AddHitTester(after_canvases, [this](Vec2 position) { return HitAt(position); })) {}

SceneObject* Colliders::HitAt(Vec2 position) const {
  // What a camera of a higher order shows lies in front of all that others show.
  std::pair<int, float> nearest;
  SceneObject* hit = nullptr;
  for (const Collider* const collider : colliders_) {
    const Camera* const camera = CameraOf(collider->Object(), canvases_);
    const auto distance = camera ? collider->Meet(camera->RayThrough(position)) : std::nullopt;
    if (!distance) continue;
    // Pairs compare by their first part, then by the second: order 2 at distance 50 gives (-2,
    // 50), which beats order 1 at distance 3, (-1, 3). On a tie the collider added earlier stays.
    const std::pair place = {-camera->Order(), *distance};
    if (hit && place >= nearest) continue;
    nearest = place;
    hit = &collider->Object();
  }
  return hit;
}

Subscription Colliders::Add(Collider& collider) {
  colliders_.push_back(&collider);
  return Subscription([this, added = &collider] { std::erase(colliders_, added); });
}

void Collider::Describe(Fields<Collider>& fields) {
  fields("centre", &Collider::centre_)("size", &Collider::size_);
}

void Collider::OnEnable() {
  colliders_->Add(*this).AddTo(EnablePeriod());
}

std::optional<float> Collider::Meet(const Ray& ray) const {
  const auto to_local = Object().ToWorld().Inverse();
  // A space that is squashed flat, say by a scale of 0, has no inverse, so it cannot be hit.
  if (!to_local) return std::nullopt;
  // Distances are those of the world, since the direction keeps the length that the space gives it.
  const Ray local = {to_local->Point(ray.origin), to_local->Direction(ray.direction)};
  const Rect& rect = Object().GetRect();
  // The box is given by half its size: (4, 2, 6) reaches 2, 1 and 3 from the centre. With the
  // rectangle, centre_ is not used.
  const Cuboid box =
      size_ == Vec3() ? Cuboid{Vec3(rect.Centre()), Vec3(rect.size * 0.5f)} : Cuboid{centre_, size_ * 0.5f};
  return box.Meet(local);
}

}  // namespace OrvikGames::Tamsic
