/*
 * Arranges the shelves in lines of one or two. Measuring and placing both go through Lines(), so
 * the height asked for matches where the shelves end up. Lines() reads the group's own width, so
 * the width must be set before the height is measured.
 */
#include "shop_shelves.h"

#include <algorithm>

#include "engine/scene/links.h"

#include "shop_category_view_model.h"

namespace OrvikGames::Tamsic {
namespace {

bool IsShort(const SceneObject& shelf) {
  const auto* const category = shelf.GetComponent<ShopCategoryViewModel>();
  return category && category->IsShort();
}

}  // namespace

void ShopShelves::Describe(Fields<ShopShelves>& fields) {
  fields.Inherit<LayoutGroup>()("spacing", &ShopShelves::spacing_);
  fields("shortWidth", &ShopShelves::short_width_)("maxScale", &ShopShelves::max_scale_);
}

auto ShopShelves::Lines() const -> std::vector<Line> {
  const float room = Object().GetRect().size.x - PaddingAlong(Axis::Horizontal);
  const float half = (room - spacing_) / 2;
  std::vector<Line> lines;
  for (const Ref<SceneObject>& shelf : Arranged()) {
    if (half < short_width_ || !IsShort(*shelf)) {
      lines.push_back({{shelf}, room});
    } else if (!lines.empty() && lines.back().shelves.size() == 1 && IsShort(*lines.back().shelves.front())) {
      // Only a neighbour can be a partner: short, long, short gives three lines.
      lines.back().shelves.push_back(shelf);
    } else {
      // With 2020 of room, a spacing of 20 and a short width of 800, half is 1000 and the scale
      // 1.25, unless max_scale_ is lower. A short shelf without a partner keeps this size.
      lines.push_back({{shelf}, short_width_, std::min(half / short_width_, max_scale_)});
    }
  }
  return lines;
}

float ShopShelves::HeightOf(const Line& line) {
  float height = 0;
  for (const Ref<SceneObject>& shelf : line.shelves) {
    height = std::max(height, SizesOf(*shelf, Axis::Vertical).preferred * line.scale);
  }
  return height;
}

void ShopShelves::MeasureLayout(Axis axis) {
  LayoutGroup::MeasureLayout(axis);
  if (axis == Axis::Horizontal) return SetSizesAlong(axis, {0, 0, -1});
  // Starts one spacing short since each line adds one: two lines of 300 with a spacing of 20 give
  // 620 plus padding. Without lines the sum can fall below 0, hence the limit.
  float height = PaddingAlong(axis) - spacing_;
  for (const Line& line : Lines()) height += HeightOf(line) + spacing_;
  height = std::max(height, 0.f);
  SetSizesAlong(axis, {height, height, -1});
}

void ShopShelves::SetLayout(Axis axis) {
  float top = Padding().top;
  for (const Line& line : Lines()) {
    const float step = line.width * line.scale + spacing_;
    float left = StartOffset(Axis::Horizontal, step * static_cast<float>(line.shelves.size()) - spacing_);
    for (const Ref<SceneObject>& shelf : line.shelves) {
      shelf->Set(&Placement::scale, Vec3{line.scale, line.scale, 1});
      if (axis == Axis::Horizontal) {
        Place(*shelf, axis, left, line.width, line.scale);
      } else {
        Place(*shelf, axis, top, SizesOf(*shelf, axis).preferred, line.scale);
      }
      left += step;
    }
    top += HeightOf(line) + spacing_;
  }
}

}  // namespace OrvikGames::Tamsic
