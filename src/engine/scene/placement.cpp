/*
 * Works out where objects lie, from their placement and their parent. Changes go through
 * SetPlacement(), which only marks the object and all below it as stale; Recompute() then makes
 * the rectangle and the matrix anew.
 */
#include "engine/scene/placement.h"

#include "engine/scene/scene_object.h"
#include "engine/scene/stage.h"

namespace OrvikGames::Tamsic {

void Placement::SetInsetAndSize(Edge edge, float inset, float size) {
  const auto axis = edge == Edge::Left || edge == Edge::Right ? &Vec2::x : &Vec2::y;
  const bool is_upper = edge == Edge::Right || edge == Edge::Top;
  anchor_min.*axis = anchor_max.*axis = is_upper ? 1 : 0;
  size_delta.*axis = size;
  // The position is that of the pivot. With Top, inset 10, size 40 and pivot 0.5 it is -10 - 40 +
  // 20 = -30, so 30 below the parent's upper edge.
  anchored_position.*axis = (is_upper ? -inset - size : inset) + size * pivot.*axis;
}

void SceneObject::SetPlacement(const Placement& placement) {
  if (IsGone() || placement == placement_) return;
  const auto room = [](const Placement& p) { return p.anchor_max - p.anchor_min; };
  // Moving both anchors alike leaves the room between them, and so the size, as it was.
  const bool is_resized = placement.size_delta != placement_.size_delta || room(placement) != room(placement_);
  placement_ = placement;
  MarkStale();
  if (!is_shown_) return;
  stage_->MarkChanged();
  if (is_resized) MarkResized();
}

void SceneObject::SetSize(Vec2 size) {
  // In a parent 200 wide, anchors at 0.25 and 0.75 leave room for 100, so a width of 120 is stored
  // as 20.
  Set(&Placement::size_delta, size - ParentRect().size * (placement_.anchor_max - placement_.anchor_min));
}

Vec2 SceneObject::AnchorPoint() const {
  return ParentRect().At(placement_.anchor_min + (placement_.anchor_max - placement_.anchor_min) * placement_.pivot);
}

Vec3 SceneObject::LocalPosition() const {
  return Vec3(AnchorPoint() + placement_.anchored_position, placement_.depth);
}

void SceneObject::SetLocalPosition(Vec3 position) {
  Placement placement = placement_;
  placement.anchored_position = position.Flat() - AnchorPoint();
  placement.depth = position.z;
  SetPlacement(placement);
}

void SceneObject::SetWorldPosition(Vec3 position) {
  SetLocalPosition(parent_ ? parent_->WorldToLocal(position) : position);
}

void SceneObject::SetWorldPose(const Pose& pose) {
  const auto to_parent = parent_ ? parent_->ToWorld().Inverse() : Matrix();
  // A parent scaled to zero has no inverse; the pose then stays as it is.
  if (!to_parent) return;
  const Pose local = (*to_parent * Matrix::Of(pose)).ToPose();
  Set(&Placement::rotation, local.rotation);
  Set(&Placement::scale, local.scale);
  SetLocalPosition(local.position);
}

Vec3 SceneObject::WorldToLocal(Vec3 point) const {
  const auto to_local = ToWorld().Inverse();
  return to_local ? to_local->Point(point) : Vec3();
}

std::array<Vec3, 4> SceneObject::WorldCorners() const {
  const auto corner = [&](float x, float y) { return LocalToWorld(Vec3(GetRect().At({x, y}))); };
  return {corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)};
}

void SceneObject::MarkStale() {
  // Whatever lies below a stale object is stale already, because a child's Recompute() asks for
  // its parent's matrix first. So the walk can stop here.
  if (std::exchange(is_stale_, true)) return;
  for (SceneObject* const child : children_) child->MarkStale();
}

void SceneObject::Recompute() const {
  const Vec2 size = ParentRect().size * (placement_.anchor_max - placement_.anchor_min) + placement_.size_delta;
  // The pivot is the local origin: at size 100 and pivot 0.25, the rectangle starts at -25.
  rect_ = {size * placement_.pivot * -1, size};
  const Matrix to_parent = Matrix::Of({LocalPosition(), placement_.rotation, placement_.scale});
  to_world_ = parent_ ? parent_->ToWorld() * to_parent : to_parent;
  is_stale_ = false;
}

}  // namespace OrvikGames::Tamsic
