/*
 * Arranges children of different sizes in lines, either breaking where the room ends or after a
 * fixed number. Flow works out the positions from the corner at zero, and measuring and placing
 * both use it. MeasureLayout reports the space that the lines need across the start axis, and
 * PlaceAlong adds alignment, padding and the mirroring for the start corner. Spacing and the fixed
 * number each have a second value for landscape, chosen by is_landscape_, which OnUpdate keeps in
 * step with the screen.
 */
#include "ui/layouts/non_uniform_grid_layout.h"

#include <algorithm>

#include "engine/draw/screen.h"
#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {
namespace {

Axis Across(Axis axis) {
  return axis == Axis::Horizontal ? Axis::Vertical : Axis::Horizontal;
}

Vec2 AtLeastNothing(Vec2 size) {
  return {std::max(size.x, 0.f), std::max(size.y, 0.f)};
}

}  // namespace

void NonUniformGridLayout::Describe(Fields<NonUniformGridLayout>& fields) {
  using Layout = NonUniformGridLayout;
  fields.Inherit<LayoutGroup>()("startAxis", &Layout::start_axis_)("startCorner", &Layout::start_corner_);
  fields("spacing", &Layout::spacing_)("landscapeSpacing", &Layout::landscape_spacing_);
  fields("constraint", &Layout::constraint_)("constraintCount", &Layout::constraint_count_);
  fields("landscapeConstraintCount", &Layout::landscape_constraint_count_);
}

void NonUniformGridLayout::OnEnable() {
  // Takes over the screen's orientation at once, rather than with the first update.
  OnUpdate();
  const auto& [left, top, right, bottom] = Padding();
  SetPadding({std::max(left, 0.f), std::max(top, 0.f), std::max(right, 0.f), std::max(bottom, 0.f)});
}

void NonUniformGridLayout::OnUpdate() {
  ChangeLayout(is_landscape_, screen_->IsLandscape());
}

Vec2 NonUniformGridLayout::GetSpacing() const {
  return AtLeastNothing(is_landscape_ ? landscape_spacing_ : spacing_);
}

int NonUniformGridLayout::GetConstraintCount() const {
  // At least 1, since CapacityOf divides by it.
  return std::max(is_landscape_ ? landscape_constraint_count_ : constraint_count_, 1);
}

int NonUniformGridLayout::CapacityOf(int line) const {
  const int count = static_cast<int>(Arranged().size()), fixed = GetConstraintCount();
  // Lines are rows if the start axis is horizontal and columns otherwise. When their number is
  // fixed, the first ones take the remainder: seven children in three lines make 3, 2 and 2. When
  // the other number is fixed, it is the capacity itself.
  const Constraint number_of_lines =
      start_axis_ == Axis::Horizontal ? Constraint::FixedRowCount : Constraint::FixedColumnCount;
  return constraint_ == number_of_lines ? count / fixed + (line < count % fixed ? 1 : 0) : fixed;
}

auto NonUniformGridLayout::Flow() const -> Content {
  const auto along = Along(start_axis_), across = Along(Across(start_axis_));
  const float room = Object().GetRect().size.*along - PaddingAlong(start_axis_);
  const Vec2 spacing = GetSpacing();
  Content content;
  Vec2 pen;
  float thickness = 0;
  int line = 0, in_line = 0;
  for (const Ref<SceneObject>& child : Arranged()) {
    const Vec2 size = child->GetRect().size;
    // With a room of 100, a spacing of 10 and widths of 40, 40 and 30, the pen stands at 0, 50 and
    // 100. The second child ends at 90 and fits, and the third would end at 130 and starts a new
    // line.
    if (constraint_ == Constraint::Flexible ? pen.*along + size.*along > room : in_line == CapacityOf(line)) {
      pen.*along = 0;
      // The thickest child of a line decides where the next begins: heights of 20 and 50 with a
      // spacing of 10 move it by 60.
      pen.*across += spacing.*across + thickness;
      thickness = 0;
      in_line = 0;
      ++line;
    }
    content.children.push_back({child, pen});
    // Measured to the far edges of the children, so the spacing after the last one does not count.
    content.size = {std::max(content.size.x, pen.x + size.x), std::max(content.size.y, pen.y + size.y)};
    thickness = std::max(thickness, size.*across);
    pen.*along += spacing.*along + size.*along;
    ++in_line;
  }
  return content;
}

void NonUniformGridLayout::MeasureLayout(Axis axis) {
  LayoutGroup::MeasureLayout(axis);
  // Asks for no room along the lines, since they break within what the group is given.
  if (axis == start_axis_) return SetSizesAlong(axis, {0, 0, -1});
  MeasureLines(Flow());
}

void NonUniformGridLayout::MeasureLines(const Content& content) {
  const Axis across = Across(start_axis_);
  const float length = content.size.*Along(across) + PaddingAlong(across);
  SetSizesAlong(across, {length, length, -1});
}

// Columns are as high as the group, and that is not known before the end. If it makes other ones, the parent has made
// room for the wrong ones.
void NonUniformGridLayout::SetLayout(Axis axis) {
  const Content content = Flow();
  // Done in the vertical pass as well, because a new height can break columns elsewhere and so
  // change the horizontal positions.
  PlaceAlong(Axis::Horizontal, content);
  if (axis == Axis::Horizontal) return;
  PlaceAlong(Axis::Vertical, content);
  const LayoutSizes told = SizesAlong(Across(start_axis_));
  MeasureLines(content);
  // Asks for another layout only if the measure differs from what the parent was told, so that it
  // comes to rest once the two agree.
  if (told != SizesAlong(Across(start_axis_))) MarkLayout();
}

void NonUniformGridLayout::PlaceAlong(Axis axis, const Content& content) {
  const auto side = Along(axis);
  const bool is_horizontal = axis == Axis::Horizontal;
  const int corner = static_cast<int>(start_corner_);
  // Corners 1 and 3 mirror the horizontal axis, 2 and 3 the vertical one.
  const bool is_mirrored = is_horizontal ? corner % 2 == 1 : corner / 2 == 1;
  // Content larger than the group could otherwise start before the left or top padding.
  const float start = std::max(StartOffset(axis, content.size.*side), is_horizontal ? Padding().left : Padding().top);
  for (const auto& [child, position] : content.children) {
    const float end = position.*side + child->GetRect().size.*side;
    // In mirrored content of 100, a child of 30 at position 0 ends at 30 and is placed at 70.
    Place(*child, axis, start + (is_mirrored ? content.size.*side - end : position.*side));
  }
}

}  // namespace OrvikGames::Tamsic
