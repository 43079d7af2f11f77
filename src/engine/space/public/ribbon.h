#pragma once

#include <utility>
#include <vector>

#include "engine/geometry/curve.h"
#include "engine/ui/renderer.h"

namespace OrvikGames::Tamsic {

// A band along a line of points, which always shows the viewer its full width: a beam, a trail, a link between two
// cards. Its texture runs along it from left to right. See Material for how to show a part of it.
class Ribbon final : public Renderer {
 public:
  static void Describe(Fields<Ribbon>& fields);

  // In the world, where they stay when its object moves.
  const std::vector<Vec3>& Points() const { return points_; }
  void SetPoints(std::vector<Vec3> points) { Change(points_, std::move(points)); }
  // Over shares of its length, as the gradient is.
  void SetWidth(Curve width) { Change(width_, std::move(width)); }
  void SetWidthFactor(float factor) { Change(width_factor_, factor); }
  void SetGradient(Gradient gradient) { Change(gradient_, std::move(gradient)); }

  void Draw(Painter& painter, Colour colour) override;

 private:
  // A line across the band.
  struct Section {
    float share;
    Vec3 middle, side;
    Colour colour;
  };

  Section SectionAt(float share, const Projection& view) const;
  void FindCorners(const Projection& view);

  std::vector<Vec3> points_;
  Curve width_;
  Gradient gradient_;
  float width_factor_ = 1;
  // The share of the width over which its edges fade away.
  float softness_ = 0.5f;
  std::vector<Corner> corners_;  // keeps its memory from frame to frame
};

}  // namespace OrvikGames::Tamsic
