#pragma once

#include "engine/geometry/matrix.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

struct Screen;

// Looks along the z axis of its object. While it is switched off, its canvases are neither drawn nor hit.
class Camera final : public Component {
 public:
  static void Describe(Fields<Camera>& fields);
  static void Declare(ComponentRules& rules);

  // From the world to the screen.
  Projection GetProjection() const;
  // How much of the world the height of the screen takes in, at this distance.
  float HeightAt(float distance) const;
  // Where it stands and how it is turned; its scale does not count.
  Pose Standpoint() const;

 private:
  Need<const Screen> screen_{this};
  // From the bottom of the screen to its top, in degrees.
  float field_of_view_ = 60;
  // If set, there is no perspective, and this is the height at any distance.
  float flat_height_ = 0;
};

}  // namespace OrvikGames::Tamsic
