/*
 * Draws a band of triangles along a row of points, turned towards the viewer, with a width and
 * colour that vary along it. Draw() sets the projection, FindCorners() samples the row through
 * SectionAt() and fills corners_ anew, and these corners are then painted. SectionAt() relies on
 * the check in Draw() that there are at least two points.
 */
#include "engine/space/ribbon.h"

#include <algorithm>
#include <array>

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {
namespace {

// Between two points, so that width and colour change smoothly there too.
constexpr int sections_per_part = 4;

}  // namespace

void Ribbon::Describe(Fields<Ribbon>& fields) {
  fields.Inherit<Renderer>()("points", &Ribbon::points_)("width", &Ribbon::width_)("gradient", &Ribbon::gradient_);
  fields("widthFactor", &Ribbon::width_factor_)("softness", &Ribbon::softness_);
}

Ribbon::Section Ribbon::SectionAt(float share, const Projection& view) const {
  // Counted in parts between points: with three points a share of 0.75 gives 1.5, halfway from the
  // second to the third.
  const float place = share * static_cast<float>(points_.size() - 1);
  const auto point = [&](float at) {
    const auto index = std::min(static_cast<std::size_t>(std::max(at, 0.f)), points_.size() - 2);
    return Lerp(points_[index], points_[index + 1], std::clamp(at - static_cast<float>(index), 0.f, 1.f));
  };
  // The direction runs from half a part before to half a part after, so the band turns gradually
  // at a bend.
  const Vec3 middle = point(place), along = point(place + 0.5f) - point(place - 0.5f);
  const float width = (width_.keys.IsEmpty() ? 1 : width_.At(share)) * width_factor_;
  return {share, middle, Cross(view.SightAt(middle), along).Unit() * (width / 2), gradient_.At(share)};
}

void Ribbon::FindCorners(const Projection& view) {
  const Material* const material = SharedMaterial().get();
  // At 0.5, or without a material, the whole band shows. A driver of 0.25 leaves the shares from 0
  // to 0.5, and one of 0.75 those from 0.5 to 1.
  const float drive = material ? material->Number("_UVDriver", 0.5f) * 2 : 1;
  const float from = std::clamp(drive - 1, 0.f, 1.f), to = std::clamp(drive, 0.f, 1.f);
  const int steps = static_cast<int>(points_.size() - 1) * sections_per_part;
  // Across the band, from one edge to the other.
  const float core = 1 - std::clamp(softness_, 0.f, 1.f);
  const std::array<std::pair<float, float>, 4> lines = {{{-1, 0}, {-core, 1}, {core, 1}, {1, 0}}};

  corners_.clear();
  const auto corner = [&](const Section& section, std::size_t line) -> Corner {
    const auto [place, alpha] = lines[line];
    return {section.middle + section.side * place,
            {section.share, (1 - place) / 2},
            section.colour.WithAlpha(section.colour.alpha * alpha)};
  };
  Section last = SectionAt(from, view);
  for (int step = 1; step <= steps && last.share < to; ++step) {
    const float share = static_cast<float>(step) / static_cast<float>(steps);
    if (share <= from) continue;
    // Cut at the end: with two points and an end of 0.4, the sections lie at 0, 0.25 and 0.4.
    const Section next = SectionAt(std::min(share, to), view);
    for (std::size_t line = 0; line + 1 < lines.size(); ++line) {
      const Corner a = corner(last, line), b = corner(next, line);
      const Corner c = corner(next, line + 1), d = corner(last, line + 1);
      corners_.insert(corners_.end(), {a, b, c, a, c, d});
    }
    last = next;
  }
}

void Ribbon::Draw(Painter& painter, Colour colour) {
  const auto to_local = Object().ToWorld().Inverse();
  if (points_.size() < 2 || !to_local) return;
  // The inverse cancels the object's own transform, since the points are places in the world.
  painter.SetProjection(painter.GetProjection() * *to_local);
  FindCorners(painter.GetProjection());
  DrawTriangles(painter, corners_, colour);
}

}  // namespace OrvikGames::Tamsic
