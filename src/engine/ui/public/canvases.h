#pragma once

#include <cstdint>
#include <vector>

#include "engine/draw/screen.h"
#include "engine/geometry/colour.h"
#include "engine/geometry/matrix.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class ComponentTypes;
class Graphic;
class Input;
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
    // From the space of its object to the screen.
    Projection projection;
    // What the groups above make of its own.
    Colour colour;
    bool takes_pointer;
    int order;
  };

  static void AddComponents(ComponentTypes& types);

  Canvases(MainLoop& loop, Stage& stage, Input& input, const Screen& screen);

  // Happens in each frame; call it for sizes that are needed before that.
  void LayOut();

  // From the back to the front. Valid until the next call, and not beyond the frame.
  const std::vector<Shown>& Collect();
  // The object of the foremost graphic that takes the pointer there.
  SceneObject* HitAt(Vec2 position);

  bool HasChangedSinceDrawn() const;
  void Draw(Painter& painter);

 private:
  struct Inherited;

  void Collect(const SceneObject& object, Inherited inherited);

  Stage& stage_;
  const Screen& screen_;
  Screen laid_out_screen_;
  std::uint64_t laid_out_revision_ = 0, drawn_revision_ = 0, drawn_destroyed_count_ = 0;
  std::vector<Shown> shown_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
