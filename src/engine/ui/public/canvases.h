#pragma once

#include <cstdint>
#include <optional>
#include <utility>
#include <vector>

#include "engine/draw/screen.h"
#include "engine/geometry/colour.h"
#include "engine/geometry/matrix.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class Camera;
class ComponentTypes;
class Graphic;
class Input;
class Layouts;
class MainLoop;
class Painter;
class SceneObject;
class Stage;

// Lays out, draws and hit-tests all canvases of all scenes.
class Canvases final {
 public:
  // A graphic that is on the screen.
  struct Shown {
    Graphic* graphic;
    const Camera* camera;  // none for an overlay
    // From the space of its object to the screen.
    Projection projection;
    // What the groups above make of its own.
    Colour colour;
    bool takes_pointer;
    // Of the camera, then of the canvas.
    std::pair<int, int> order;
    // On the screen, by the masks above; none if there are none.
    std::optional<Rect> clip;

    bool IsHitAt(Vec2 position) const;
  };

  static void AddComponents(ComponentTypes& types);

  Canvases(MainLoop& loop, Stage& stage, Layouts& layouts, Input& input, const Screen& screen);

  // The one that sees what lies outside of all canvases; null if there is none.
  Camera* WorldCamera() const { return world_cameras_.empty() ? nullptr : world_cameras_.back(); }
  Subscription AddWorldCamera(Camera& camera);

  // All canvases and all that lies in them: happens in each frame; call it for sizes that are needed before that.
  void LayOut();

  // From the back to the front. Valid until the next call, and not beyond the frame.
  const std::vector<Shown>& Collect();
  // The object of the foremost graphic that takes the pointer there.
  SceneObject* HitAt(Vec2 position);

  bool HasChangedSinceDrawn() const;
  void Draw(Painter& painter);
  // Without the overlays.
  void DrawCameras(Painter& painter);

 private:
  struct Inherited;

  static void FitCanvases(const SceneObject& object);
  void Collect(const SceneObject& object, Inherited inherited);
  static void Draw(Painter& painter, const Shown& shown);
  void CollectByDepth(const SceneObject& parent, const Inherited& inherited);

  Stage& stage_;
  Layouts& layouts_;
  const Screen& screen_;
  Screen fitted_screen_;
  std::uint64_t fitted_revision_ = 0, drawn_revision_ = 0, drawn_destroyed_count_ = 0;
  std::vector<Camera*> world_cameras_;
  std::vector<Shown> shown_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
