#pragma once

#include <vector>

#include "engine/draw/screen.h"
#include "engine/scene/component_type.h"
#include "engine/ui/camera.h"

namespace OrvikGames::Tamsic {

// Keeps the board in sight whatever shape the window has: moves its object, on which the camera stands, backwards from
// where it was at the start, just as far as it takes. The camera may shake meanwhile.
class EnsureBoardVisible final : public Component {
 public:
  static void Describe(Fields<EnsureBoardVisible>& fields);

  void EnsurePointsVisible();

 private:
  void OnStart() override;
  void OnUpdate() override;

  bool ArePointsVisible() const;

  Need<const Screen> screen_{this};
  Ref<Camera> main_camera_;
  // The outermost places of the board.
  std::vector<Ref<SceneObject>> board_points_;
  Screen last_screen_;
  Vec3 camera_start_pos_;
};

}  // namespace OrvikGames::Tamsic
