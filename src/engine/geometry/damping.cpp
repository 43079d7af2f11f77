#include "engine/geometry/damping.h"

namespace OrvikGames::Tamsic {
namespace {

// The exact motion of a critically damped spring, so that its path does not depend on the length of the frames.
Vec3 Step(Vec3 from, Vec3 to, Vec3& velocity, float smoothing_seconds, float seconds, float greatest_speed) {
  const float smoothing = std::max(smoothing_seconds, 1e-4f), pull = 2 / smoothing;
  const float decay = std::exp(-pull * seconds);
  // The spring's speed comes from its length: a shorter one, drawn along, keeps to the limit.
  const Vec3 distance = from - to;
  const float longest = greatest_speed * smoothing;
  const Vec3 stretch = distance.Length() > longest ? distance * (longest / distance.Length()) : distance;
  const Vec3 impulse = (velocity + stretch * pull) * seconds;
  const Vec3 next = from - stretch + (stretch + impulse) * decay;
  if (Dot(distance, next - to) <= 0 && Dot(distance, distance) > 0) {
    velocity = {};
    return to;
  }
  velocity = (velocity - impulse * pull) * decay;
  return next;
}

}  // namespace

float DampedStep(float from, float to, float& velocity, float smoothing_seconds, float seconds, float greatest_speed) {
  Vec3 moving(velocity, 0, 0);
  const Vec3 next = Step({from, 0, 0}, {to, 0, 0}, moving, smoothing_seconds, seconds, greatest_speed);
  velocity = moving.x;
  return next.x;
}

Vec2 DampedStep(Vec2 from, Vec2 to, Vec2& velocity, float smoothing_seconds, float seconds, float greatest_speed) {
  Vec3 moving(velocity);
  const Vec3 next = Step(Vec3(from), Vec3(to), moving, smoothing_seconds, seconds, greatest_speed);
  velocity = moving.Flat();
  return next.Flat();
}

}  // namespace OrvikGames::Tamsic
