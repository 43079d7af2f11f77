/*
 * Computes the points of a line between two ends, either straight or as an arc around a pivot,
 * with a wave laid over it. The random draws come first for the amplitude, then for the wave
 * count, and for a smart pivot last, so changing their order changes the lines that the same
 * random sequence gives. Both ends are fixed afterwards.
 */
#include "line_points.h"

#include <algorithm>
#include <cmath>

#include "engine/random/random.h"
#include "frontend/battle/visuals/line_effect_definition.h"

namespace OrvikGames::Tamsic {
namespace {

// Whatever is nearer lies in one place.
constexpr float least_distance = 1e-5f;

// Refers to the curve without owning it, so the line definition must outlive it. With a count of
// 2, a share of 0.75 reads the curve at 1.5, which the loop brings back into its range.
struct Wave {
  const Curve& curve;
  float amplitude, count;

  float At(float share) const { return curve.At(count * share, Keys::Ends::Loop); }
};

// Around the axis that points up.
Vec3 Turned(Vec3 way, float angle) {
  const float cosine = std::cos(angle), sine = std::sin(angle);
  // A quarter turn takes {1, 0, 0} to {0, 0, -1}; the height is kept.
  return {way.x * cosine + way.z * sine, way.y, way.z * cosine - way.x * sine};
}

void Straighten(std::vector<Vec3>& points, Vec3 start, Vec3 end, Vec3 side, const Wave& wave) {
  for (std::size_t i = 0; i < points.size(); ++i) {
    const float share = static_cast<float>(i) / static_cast<float>(points.size());
    points[i] = Lerp(start, end, share) + side * (wave.amplitude * wave.At(share));
  }
}

// Where the line turns around, as its distance from the middle between both ends, and the angle from point to point.
struct Pivot {
  float distance, turn;
};

Pivot PivotOf(const LineEffectDefinition& line, float half, float count, bool is_right, Random& random) {
  if (!line.use_smart_pivot) return {0, std::atan2(half, line.pivot_offset) / (count / 2)};
  const float distance = half + DrawFrom({0, line.random_offset}, random);
  // From the pivot, half the line is seen under this angle. With no random offset the distance
  // equals the half, which gives 45 degrees; over 5 points that is 22.5 a step, and 4 steps make
  // the 90 from start to end.
  const float turn = std::atan2(half, distance) / ((count - 1) / 2);
  // Both signs change together: the pivot moves to the other side, so the turn must run the other
  // way to still reach the end.
  return is_right ? Pivot{-distance, -turn} : Pivot{distance, turn};
}

void Bend(std::vector<Vec3>& points, Vec3 start, Vec3 pivot, float turn, float sway, const Wave& wave) {
  Vec3 offset = start - pivot;
  for (std::size_t i = 0; i < points.size(); ++i) {
    const float place = static_cast<float>(i);
    // Each offset is built from the one before, so the points must be made in order. At a constant
    // factor of 0.1 the radius goes to 0.9 and then 0.91 of the full one; at 0 it is a plain arc.
    offset = start - (pivot + offset * (sway * wave.At(place / static_cast<float>(points.size()))));
    points[i] = pivot + Turned(offset, turn * place);
  }
}

}  // namespace

float DrawFrom(Vec2 range, Random& random) {
  return Lerp(range.x, range.y, static_cast<float>(random.Fraction()));
}

std::vector<Vec3> LinePoints(const LineEffectDefinition& line, Vec3 start, Vec3 end, bool is_right, Random& random) {
  // At least two points, so that the first and the last exist and are not the same one.
  std::vector<Vec3> points(static_cast<std::size_t>(std::max(line.line_fidelity, 2)));
  const float length = (end - start).Length();
  const Vec3 across = {end.z - start.z, 0, start.x - end.x};
  // At right angles to the line and level with the ground. A line that runs straight up has no
  // such direction, and a length of almost 0 must not be scaled to a unit.
  const Vec3 side = across.Length() > least_distance ? across.Unit() : Vec3();
  const float amplitude = DrawFrom(line.wave_amplitude, random);
  // Only whole waves.
  const Wave wave = {line.line_wave, amplitude, std::nearbyint(DrawFrom(line.wave_frequency, random))};
  // An arc divides the amplitude by the length, so ends that nearly coincide take the straight
  // way.
  if (line.is_arc && length > least_distance) {
    const Pivot pivot = PivotOf(line, length / 2, static_cast<float>(points.size()), is_right, random);
    Bend(points, start, Lerp(start, end, 0.5f) + side * pivot.distance, pivot.turn, amplitude / length / 2, wave);
  } else {
    Straighten(points, start, end, side, wave);
  }
  // The wave may have shifted the outer points, so both are pinned to the exact ends.
  points.front() = start;
  points.back() = end;
  return points;
}

}  // namespace OrvikGames::Tamsic
