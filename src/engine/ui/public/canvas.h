#pragma once

#include <optional>

#include "engine/geometry/colour.h"
#include "engine/geometry/matrix.h"
#include "engine/input/pointer.h"
#include "engine/records/enum_names.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class Camera;
class Canvases;
struct Screen;

// What lies below a canvas is drawn, and takes the pointer. Switched off, it hides all of that without deactivating it.
//
// A root canvas that is not in the world covers the screen: it has at least the design size, and more on the axis where
// the screen has room. A canvas within another one is seen as that one is, and can have a place of its own in the
// order.
class Canvas final : public Component, public IPointerSurface {
 public:
  enum class Mode {
    Overlay,  // its world is the screen, in pixels
    Camera,   // stands in front of its camera; without one it is an overlay
    World,    // stands where its object is, and is seen by its camera, or else by the one that sees the world
  };
  static constexpr Vec2 design_size = {1080, 1920};

  static void Describe(Fields<Canvas>& fields);
  static void Declare(ComponentRules& rules);

  const Canvas& Root() const;
  Mode GetMode() const { return Root().mode_; }
  // None for an overlay.
  Camera* GetCamera() const;

  // Higher ones are drawn later and hit first. Without one, a root has 0, and any other lies in line with its siblings.
  const std::optional<int>& SortingOrder() const { return sorting_order_; }
  void SetSortingOrder(std::optional<int> order) { Change(sorting_order_, order); }

  Rect PixelRect() const;
  // Pixels for one unit of the design size.
  float ScaleFactor() const;

  // From the world to the screen.
  Projection GetProjection() const;
  // None for what lies behind the camera.
  std::optional<Vec2> WorldToScreen(Vec3 point) const { return GetProjection().ToScreen(point); }
  // The same as seen where the object is, through the groups above it.
  Projection ProjectionAt(const SceneObject& object) const;
  std::optional<Vec2> ScreenToLocal(const SceneObject& object, Vec2 point) const override;

  // Covers the screen, if it is a root that does.
  void Fit();

 private:
  void OnAwake() override { Fit(); }

  Need<const Screen> screen_{this};
  Need<const Canvases> canvases_{this};
  Mode mode_ = Mode::Overlay;
  Ref<Camera> camera_;
  float distance_ = 100;
  std::optional<int> sorting_order_;
};

void Describe(EnumNames<Canvas::Mode>& names);

// Fades all that lies below it, writes its texts in one colour, or keeps it from being used or hit.
class CanvasGroup final : public Component {
 public:
  static void Describe(Fields<CanvasGroup>& fields);
  static void Declare(ComponentRules& rules);

  float Alpha() const { return alpha_; }
  void SetAlpha(float alpha) { Change(alpha_, alpha); }
  // In place of their own.
  const std::optional<Colour>& TextColour() const { return text_colour_; }
  void SetTextColour(std::optional<Colour> colour) { Change(text_colour_, colour); }
  bool IsInteractable() const { return is_interactable_; }
  void SetInteractable(bool interactable) { Change(is_interactable_, interactable); }
  bool TakesPointer() const { return takes_pointer_; }
  void SetTakesPointer(bool takes) { takes_pointer_ = takes; }
  // Hides it while it is seen from behind: for the two faces of a card.
  bool IsOneSided() const { return is_one_sided_; }
  // The children of its object are drawn from the farthest to the nearest, and not in their order.
  bool SortsByDepth() const { return sorts_by_depth_; }
  // How the space below it is seen, where a flat view shows its object: from so far in front of that as `perspective`
  // says. Things can then be turned and stand out from a screen that is flat itself.
  Projection ViewWithin(const Projection& view) const;

 private:
  float alpha_ = 1, perspective_ = 0;
  std::optional<Colour> text_colour_;
  bool is_interactable_ = true, takes_pointer_ = true, is_one_sided_ = false, sorts_by_depth_ = false;
};

// Of what lies below it, only what is within its rectangle is seen and hit. One that is turned or tilted cuts at the
// upright rectangle around it.
class Mask final : public Component {
 public:
  static void Declare(ComponentRules& rules);
};

}  // namespace OrvikGames::Tamsic
