/*
 * Turns a camera's pose, field of view and flat height into the mapping between world and screen.
 * HeightAt is the shared measure of size: GetProjection gets its zoom from it and RayThrough uses
 * it to go the other way, so a change to one must be matched in the other.
 */
#include "engine/ui/camera.h"

#include <numbers>

#include "engine/draw/screen.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvases.h"

namespace OrvikGames::Tamsic {

void Camera::Describe(Fields<Camera>& fields) {
  fields("fieldOfView", &Camera::field_of_view_)("flatHeight", &Camera::flat_height_);
  fields("order", &Camera::order_)("seesWorld", &Camera::sees_world_);
}

void Camera::Declare(ComponentRules& rules) {
  rules.OnlyOne<Camera>();
}

float Camera::HeightAt(float distance) const {
  // The angle is the whole one in degrees, so dividing by 360 gives half of it in radians: 60
  // degrees at distance 1 give 2 * tan(30°), about 1.155.
  return flat_height_ > 0 ? flat_height_ : 2 * distance * std::tan(field_of_view_ * std::numbers::pi_v<float> / 360);
}

Pose Camera::Standpoint() const {
  const Pose pose = Object().ToWorld().ToPose();
  return {pose.position, pose.rotation};
}

void Camera::OnEnable() {
  if (sees_world_) canvases_->AddWorldCamera(*this).AddTo(EnablePeriod());
}

std::optional<Vec2> Camera::WorldToViewport(Vec3 point) const {
  const auto seen = WorldToScreen(point);
  return seen ? std::optional(*seen / screen_->size) : std::nullopt;
}

Ray Camera::RayThrough(Vec2 screen) const {
  const Matrix stand = Matrix::Of(Standpoint());
  const Vec3 ahead(((screen - screen_->size / 2) * (HeightAt(1) / screen_->size.y)), 1);
  // Flat rays run parallel from different points; those with perspective fan out from one.
  if (flat_height_ > 0) return {stand.Point({ahead.x, ahead.y, 0}), stand.z};
  return {stand.origin, stand.Direction(ahead).Unit()};
}

Projection Camera::GetProjection() const {
  const float zoom = screen_->size.y / HeightAt(1);
  const Vec3 centre(screen_->size / 2, 1);
  // The centre is added once to what has no depth, and as often as it is deep to what will be divided by that.
  const Projection lens = {
      {{zoom, 0, 0}, {0, zoom, 0}, flat_height_ > 0 ? Vec3() : centre, flat_height_ > 0 ? centre : Vec3()}};
  return lens * Matrix::Of(Standpoint()).Inverse().value_or(Matrix());
}

}  // namespace OrvikGames::Tamsic
