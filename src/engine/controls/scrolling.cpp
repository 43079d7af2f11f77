/*
 * Measures where scrolled content lies in its view and works out the corrections and speeds that
 * move it. ScrollBounds::Of measures both rectangles in the space of the view; the other methods
 * of ScrollBounds only read that snapshot, so it has to be taken anew once the content has moved.
 * The free functions keep no state: the caller holds the speed and hands it in with the time that
 * has passed.
 */
#include "engine/controls/scrolling.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {
namespace {

// By way of the parents, not of the world: so nothing seems to move when all of it moves.
Matrix PathUp(const SceneObject& from, const SceneObject& to) {
  Matrix path;
  for (const SceneObject* object = &from; object && object != &to; object = object->Parent()) {
    const Placement& placement = object->GetPlacement();
    // The parent's matrix goes on the left, so a point is placed by the object first and by its
    // ancestors after it.
    path = Matrix::Of({object->LocalPosition(), placement.rotation, placement.scale}) * path;
  }
  return path;
}

}  // namespace

ScrollBounds ScrollBounds::Of(const SceneObject& view, const SceneObject& content) {
  const Matrix path = PathUp(content, view);
  const auto corner = [&](Vec2 share) { return path.Point(Vec3(content.GetRect().At(share))).Flat(); };
  const Vec2 corners[] = {corner({0, 0}), corner({0, 1}), corner({1, 1}), corner({1, 0})};
  ScrollBounds bounds = {view.GetRect(), {}};
  for (const auto side : {&Vec2::x, &Vec2::y}) {
    const auto [min, max] = std::ranges::minmax(corners, {}, side);
    // Content shorter than the view counts as long as the view, which keeps the hidden length from
    // going below zero. The added length is split by the pivot: 60 in a view of 100 with pivot 0.5
    // starts 20 lower.
    const float own = max.*side - min.*side, size = std::max(own, bounds.view.size.*side);
    bounds.content.min.*side = min.*side - (size - own) * content.GetPlacement().pivot.*side;
    bounds.content.size.*side = size;
  }
  return bounds;
}

float ScrollBounds::HiddenLength(Axis axis) const {
  return content.size.*Along(axis) - view.size.*Along(axis);
}

// Where both edges are left by a hair, the first to see counts: on the left and at the top.
float ScrollBounds::WayBack(Axis axis, float delta) const {
  // The result is what must be added to delta to close a gap, or 0 without one. With a view from 0
  // to 100 and content that would start at 10, the horizontal way back is -10.
  const auto side = Along(axis);
  const float lower = view.min.*side - (content.min.*side + delta);
  const float upper = view.Max().*side - (content.Max().*side + delta);
  if (axis == Axis::Horizontal) return lower < 0 ? lower : std::max(upper, 0.f);
  return upper > 0 ? upper : std::min(lower, 0.f);
}

float ScrollBounds::NormalisedPosition(Axis axis) const {
  const auto side = Along(axis);
  const float before = view.min.*side - content.min.*side, hidden = HiddenLength(axis);
  // With nothing hidden there is nothing to divide by, so only the two ends are left as answers.
  return hidden > 0 ? before / hidden : before > 0 ? 1 : 0;
}

float ScrollBounds::WayTo(Axis axis, float normalised_position) const {
  // Undoes NormalisedPosition: view from 0, content from -50, 200 hidden, wanted 0.5, gives 0 -
  // 100 + 50 = -50.
  return view.min.*Along(axis) - normalised_position * HiddenLength(axis) - content.min.*Along(axis);
}

float RubberBand(float finger_distance, float view_size) {
  // Grows ever more slowly and stays below the size of the view: 100 pulled in a view of 100 gives
  // about 35.
  const float distance = (1 - 1 / (std::abs(finger_distance) * 0.55f / view_size + 1)) * view_size;
  return finger_distance < 0 ? -distance : distance;
}

float SlowDown(float speed, float rate, float seconds) {
  // The rate is what remains after one second. As a power of the time, two half frames slow down
  // as much as a whole one. Below 1 the speed drops to 0, or it would fade without end.
  speed *= std::pow(rate, seconds);
  return std::abs(speed) < 1 ? 0 : speed;
}

float FollowFinger(float speed, float moved, float seconds) {
  // The weight grows with the length of the frame: 0.02 seconds take over a fifth of the new
  // speed, 0.1 or more all of it. Without time passed the old speed stays.
  return seconds > 0 ? Lerp(speed, moved / seconds, std::min(seconds * 10, 1.f)) : speed;
}

}  // namespace OrvikGames::Tamsic
