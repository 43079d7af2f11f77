/*
 * Works out which root a canvas belongs to, which camera sees it and how points pass between
 * world, screen and objects. Mode and camera are read from the root, so a nested canvas follows it
 * whatever its own fields say. Fit sizes and places a root for the screen, and ProjectionAt adds
 * the views of the groups between an object and that root.
 */
#include "engine/ui/canvas.h"

#include "engine/draw/screen.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvases.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<Canvas::Mode>& names) {
  names(Canvas::Mode::Overlay, "Overlay")(Canvas::Mode::Camera, "Camera")(Canvas::Mode::World, "World");
}

void Canvas::Describe(Fields<Canvas>& fields) {
  fields("mode", &Canvas::mode_)("camera", &Canvas::camera_)("distance", &Canvas::distance_);
  fields("sortingOrder", &Canvas::sorting_order_);
}

void Canvas::Declare(ComponentRules& rules) {
  rules.OnlyOne<Canvas>();
}

const Canvas& Canvas::Root() const {
  // Starts at the parent, so that a canvas does not find itself.
  const Canvas* const above = Object().Parent() ? Object().Parent()->FindAbove<Canvas>() : nullptr;
  return above ? above->Root() : *this;
}

Camera* Canvas::GetCamera() const {
  const Canvas& root = Root();
  if (root.mode_ == Mode::Overlay) return nullptr;
  return root.mode_ == Mode::World && !root.camera_ ? canvases_->WorldCamera() : root.camera_.Get();
}

Rect Canvas::PixelRect() const {
  return screen_->Area();
}

float Canvas::ScaleFactor() const {
  const Vec2 factors = screen_->size / design_size;
  return std::min(factors.x, factors.y);
}

Projection Canvas::GetProjection() const {
  const Camera* const camera = GetCamera();
  return camera ? camera->GetProjection() : Projection();
}

Projection Canvas::ProjectionAt(const SceneObject& object) const {
  const SceneObject* const parent = object.Parent();
  // A group changes the view of what is below its object, not of the object itself, so the search
  // starts at the parent. The recursion applies the outermost group first.
  const CanvasGroup* const group = parent ? parent->FindAbove<CanvasGroup>() : nullptr;
  const bool is_seen_through = group && group->Object().IsWithin(Root().Object());
  return is_seen_through ? group->ViewWithin(ProjectionAt(group->Object())) : GetProjection();
}

std::optional<Vec2> Canvas::ScreenToLocal(const SceneObject& object, Vec2 point) const {
  return (ProjectionAt(object) * object.ToWorld()).ToPlane(point);
}

void Canvas::Fit() {
  if (mode_ == Mode::World || &Root() != this) return;
  // The smaller factor wins, so 1440 x 3200 pixels give 1.333 and a size of 1080 x 2400: the spare
  // room goes to the height.
  const Vec2 size = screen_->size / ScaleFactor();
  Pose pose = {Vec3(screen_->size / 2), {}, Vec3(1, 1, 1) * ScaleFactor()};
  if (const Camera* const camera = GetCamera()) {
    pose = camera->Standpoint();
    pose.position = Matrix::Of(pose).Point({0, 0, distance_});
    // Makes size.y units as high as the camera's view at that distance: 60 degrees at 100 see
    // 115.5, so 1920 units need a scale of about 0.06.
    pose.scale = pose.scale * (camera->HeightAt(distance_) / size.y);
  }
  // The pose is that of the middle of the view, so the pivot has to lie in the middle too.
  Object().Set(&Placement::pivot, {0.5f, 0.5f});
  Object().SetSize(size);
  Object().SetWorldPose(pose);
}

void CanvasGroup::Describe(Fields<CanvasGroup>& fields) {
  fields("alpha", &CanvasGroup::alpha_)("interactable", &CanvasGroup::is_interactable_);
  fields("takesPointer", &CanvasGroup::takes_pointer_)("textColour", &CanvasGroup::text_colour_);
  fields("oneSided", &CanvasGroup::is_one_sided_)("sortsByDepth", &CanvasGroup::sorts_by_depth_);
  fields("perspective", &CanvasGroup::perspective_);
}

Projection CanvasGroup::ViewWithin(const Projection& view) const {
  const auto from_world = IsEnabled() && perspective_ > 0 ? Object().ToWorld().Inverse() : std::nullopt;
  if (!from_world) return view;
  // What lies deeper moves towards the origin.
  Matrix seen = (view * Object().ToWorld()).matrix;
  // Depth now adds to what the point is divided by: in a flat view with a perspective of 1000, a
  // point 1000 deep comes half as far from the origin, and one 500 in front twice as far.
  seen.z = seen.origin * (1 / perspective_);
  return Projection{seen} * *from_world;
}

void CanvasGroup::Declare(ComponentRules& rules) {
  rules.OnlyOne<CanvasGroup>();
}

void Mask::Declare(ComponentRules& rules) {
  rules.OnlyOne<Mask>();
}

}  // namespace OrvikGames::Tamsic
