#pragma once

#include "engine/geometry/ray.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class Canvases;
struct Screen;

// Looks along the z axis of its object. While it is switched off, its canvases are neither drawn nor hit.
//
// The one that sees the world also shows what lies outside of all canvases, such as meshes and particles; if there are
// several, it is the one that was switched on last. A canvas in the world that names no camera is seen by it too.
class Camera final : public Component {
 public:
  static void Describe(Fields<Camera>& fields);
  static void Declare(ComponentRules& rules);

  // What one of a higher order sees covers what the others see. Overlays stand among those of order 0.
  int Order() const { return order_; }

  // From the world to the screen.
  Projection GetProjection() const;
  // None for what lies behind it.
  std::optional<Vec2> WorldToScreen(Vec3 point) const { return GetProjection().ToScreen(point); }
  // The same in shares of the screen: (0, 0) is its lower-left corner, (1, 1) the upper-right one.
  std::optional<Vec2> WorldToViewport(Vec3 point) const;
  // All that is seen at a point of the screen.
  Ray RayThrough(Vec2 screen) const;
  // How much of the world the height of the screen takes in, at this distance.
  float HeightAt(float distance) const;
  // Where it stands and how it is turned; its scale does not count.
  Pose Standpoint() const;

 private:
  void OnEnable() override;

  Need<const Screen> screen_{this};
  Need<Canvases> canvases_{this};
  // From the bottom of the screen to its top, in degrees.
  float field_of_view_ = 60;
  // If set, there is no perspective, and this is the height at any distance.
  float flat_height_ = 0;
  int order_ = 0;
  bool sees_world_ = false;
};

}  // namespace OrvikGames::Tamsic
