/*
 * Places the children of an object in a row, a column or a grid, and fits an object to the size
 * that it asks for. A group first measures along an axis and keeps the sizes it needs, then
 * SetLayout() sets the places along that axis. The children are listed in the horizontal measuring
 * only, and all later steps use that list, so it has to come first. The width has to be set before
 * the height is measured, since a flexible grid gets its rows from its width.
 */
#include "engine/layout/layout_groups.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {
namespace {

// Room for rounding: as many cells fit as were measured for.
constexpr float slack = 1e-3f;

// Rounds up, for a divisor above 0: 7 children in lines of 3 give (7 + 2) / 3 = 3 lines.
int DivideUp(int dividend, int divisor) {
  return (dividend + divisor - 1) / divisor;
}

}  // namespace

void Describe(EnumNames<Axis>& names) {
  names(Axis::Horizontal, "Horizontal")(Axis::Vertical, "Vertical");
}

void Describe(EnumNames<LayoutGroup::Alignment>& names) {
  using enum LayoutGroup::Alignment;
  names(UpperLeft, "UpperLeft")(UpperCentre, "UpperCentre")(UpperRight, "UpperRight");
  names(MiddleLeft, "MiddleLeft")(MiddleCentre, "MiddleCentre")(MiddleRight, "MiddleRight");
  names(LowerLeft, "LowerLeft")(LowerCentre, "LowerCentre")(LowerRight, "LowerRight");
}

void LayoutGroup::Describe(Fields<LayoutGroup>& fields) {
  fields("padding", &LayoutGroup::padding_)("alignment", &LayoutGroup::alignment_);
}

void LayoutGroup::Declare(ComponentRules& rules) {
  rules.OnlyOne<LayoutGroup>();
}

void LayoutGroup::MeasureLayout(Axis axis) {
  // The vertical turn goes on with the same list, so both axes count the same children even if one
  // is hidden in between.
  if (axis == Axis::Horizontal) ListChildren();
}

void LayoutGroup::ListChildren() {
  arranged_.clear();
  for (SceneObject* const child : Object().Children()) {
    const LayoutElement* const element = child->GetComponent<LayoutElement>();
    // The flag counts only while the element is enabled; a disabled one leaves its object in the
    // layout.
    const bool is_ignored = element && element->IsEnabled() && element->IsIgnored();
    if (child->CountsInLayout() && !is_ignored) arranged_.push_back(child);
  }
}

float LayoutGroup::PaddingAlong(Axis axis) const {
  return axis == Axis::Horizontal ? padding_.left + padding_.right : padding_.top + padding_.bottom;
}

float LayoutGroup::AlignmentAlong(Axis axis) const {
  // Relies on the order of the enumerators, three to a row from the top left. MiddleRight is 5: 5
  // % 3 = 2 gives 1 across, and 5 / 3 = 1 gives 0.5 down.
  const int place = static_cast<int>(alignment_);
  return static_cast<float>(axis == Axis::Horizontal ? place % 3 : place / 3) / 2;
}

float LayoutGroup::StartOffset(Axis axis, float required) const {
  // Of a size of 200 with 10 of padding at each end and 100 required, 80 is left over, and centred
  // children begin at 10 + 40 = 50. If more is required than there is, this is negative, and
  // centred children overflow at both ends.
  const float left_over = Object().GetRect().size.*Along(axis) - required - PaddingAlong(axis);
  return (axis == Axis::Horizontal ? padding_.left : padding_.top) + left_over * AlignmentAlong(axis);
}

void LayoutGroup::Place(SceneObject& child, Axis axis, float offset, std::optional<float> size, float scale) {
  const auto side = Along(axis);
  const bool is_horizontal = axis == Axis::Horizontal;
  Placement placement = child.GetPlacement();
  // Put against the edge without an inset first, so that the next line can scale that position and
  // add the offset unscaled. Offsets count downwards from the top while y grows upwards, hence the
  // minus.
  placement.SetInsetAndSize(is_horizontal ? Edge::Left : Edge::Top, 0, size.value_or(child.GetRect().size.*side));
  placement.anchored_position.*side = placement.anchored_position.*side * scale + (is_horizontal ? offset : -offset);
  child.SetPlacement(placement);
}

// --- Rows and columns

void LinearLayoutGroup::Describe(Fields<LinearLayoutGroup>& fields) {
  fields.Inherit<LayoutGroup>()("spacing", &LinearLayoutGroup::spacing_);
  fields("controlWidth", &LinearLayoutGroup::controls_width_)("controlHeight", &LinearLayoutGroup::controls_height_);
  fields("expandWidth", &LinearLayoutGroup::expands_width_)("expandHeight", &LinearLayoutGroup::expands_height_);
  fields("useScaleX", &LinearLayoutGroup::uses_scale_x_)("useScaleY", &LinearLayoutGroup::uses_scale_y_);
  fields("reversed", &LinearLayoutGroup::is_reversed_);
}

auto LinearLayoutGroup::RulesAlong(Axis axis) const -> Rules {
  return axis == Axis::Horizontal ? Rules{controls_width_, expands_width_, uses_scale_x_}
                                  : Rules{controls_height_, expands_height_, uses_scale_y_};
}

auto LinearLayoutGroup::ChildrenAlong(Axis axis) const -> std::vector<Child> {
  const Rules rules = RulesAlong(axis);
  std::vector<Child> children;
  for (const Ref<SceneObject>& object : Arranged()) {
    const float own = object->GetRect().size.*Along(axis);
    const Vec3& scale = object->GetPlacement().scale;
    // A child whose size is not controlled asks for just what it has, so it neither shrinks nor
    // grows.
    Child child = {&*object, rules.controls_size ? SizesOf(*object, axis) : LayoutSizes{own, own, 0},
                   !rules.uses_scale          ? 1
                   : axis == Axis::Horizontal ? scale.x
                                              : scale.y};
    // This holds for children that keep their size too: they get a share of the room, and
    // PlaceIn() aligns them in it.
    if (rules.expands) child.sizes.flexible = std::max(child.sizes.flexible, 1.f);
    children.push_back(child);
  }
  return children;
}

void LinearLayoutGroup::MeasureAlong(Axis axis, Axis direction) {
  LayoutSizes all = {0, 0, 0};
  for (const Child& child : ChildrenAlong(axis)) {
    for (const auto size : {&LayoutSizes::minimum, &LayoutSizes::preferred, &LayoutSizes::flexible}) {
      const float own = child.sizes.*size * child.scale;
      // Along the line sizes add up, across it the largest child decides. Widths of 30 and 50 with
      // a spacing of 10 come to 90 in a row, but to 50 in a column.
      all.*size = axis == direction ? all.*size + own : std::max(all.*size, own);
    }
  }
  const float gaps =
      axis == direction ? spacing_ * static_cast<float>(std::max<int>(std::ssize(Arranged()) - 1, 0)) : 0;
  all.minimum += gaps + PaddingAlong(axis);
  // Comes after the minimum is complete, so that the difference between the two in ArrangeInLine()
  // is never negative.
  all.preferred = std::max(all.preferred + gaps + PaddingAlong(axis), all.minimum);
  SetSizesAlong(axis, all);
}

void LinearLayoutGroup::ArrangeAlong(Axis axis, Axis direction) {
  axis == direction ? ArrangeInLine(axis) : ArrangeAcross(axis);
}

void LinearLayoutGroup::ArrangeAcross(Axis axis) {
  const float room = Object().GetRect().size.*Along(axis) - PaddingAlong(axis);
  for (const Child& child : ChildrenAlong(axis)) {
    const auto& [minimum, preferred, flexible] = child.sizes;
    // The minimum holds even where it exceeds the room. With a room of 80, a minimum of 20 and 100
    // preferred, a child gets 80, flexible or not; with 50 preferred, only a flexible one does.
    const float size = std::max(minimum, flexible > 0 ? room : std::min(room, preferred));
    PlaceIn(child, axis, StartOffset(axis, size * child.scale), size);
  }
}

// Between what all need and what they prefer, each gets the same share of the way. What is left beyond that goes to the
// flexible ones, or stays free around all.
void LinearLayoutGroup::ArrangeInLine(Axis axis) {
  const LayoutSizes all = LayoutGroup::SizesAlong(axis);
  const float size = Object().GetRect().size.*Along(axis), surplus = std::max(size - all.preferred, 0.f);
  const float wish = all.preferred - all.minimum;
  // With a minimum of 100 in all, 200 preferred and a size of 150, the share is 0.5, and a child
  // between 20 and 60 gets 40. Below the minimum it stays 0, and the children overflow.
  const float share = wish > 0 ? std::clamp((size - all.minimum) / wish, 0.f, 1.f) : 0;
  // The flexible sizes were summed with their scales, so the surplus is used up exactly. Two
  // children of flexible size 1 at scales 1 and 2 with 30 to spare get 10 each, which cover 10 and
  // 20.
  const float per_flexible = all.flexible > 0 ? surplus / all.flexible : 0;
  float offset = StartOffset(
      axis, per_flexible > 0 || surplus == 0 ? size - PaddingAlong(axis) : all.preferred - PaddingAlong(axis));
  std::vector<Child> children = ChildrenAlong(axis);
  if (is_reversed_) std::ranges::reverse(children);
  for (const Child& child : children) {
    const auto& [minimum, preferred, flexible] = child.sizes;
    const float room = Lerp(minimum, std::max(preferred, minimum), share) + flexible * per_flexible;
    PlaceIn(child, axis, offset, room);
    offset += room * child.scale + spacing_;
  }
}

void LinearLayoutGroup::PlaceIn(const Child& child, Axis axis, float offset, float room) {
  if (RulesAlong(axis).controls_size) return Place(*child.object, axis, offset, room, child.scale);
  const float own = child.object->GetRect().size.*Along(axis);
  // The child keeps its size and is aligned in the room instead: in a room of 100, a centred child
  // of 60 at scale 1 moves on by 20.
  Place(*child.object, axis, offset + (room - own) * child.scale * AlignmentAlong(axis), {}, child.scale);
}

void HorizontalLayoutGroup::MeasureLayout(Axis axis) {
  // Lists the children that MeasureAlong() goes through, so it comes first.
  LayoutGroup::MeasureLayout(axis);
  MeasureAlong(axis, Axis::Horizontal);
}

void VerticalLayoutGroup::MeasureLayout(Axis axis) {
  LayoutGroup::MeasureLayout(axis);
  MeasureAlong(axis, Axis::Vertical);
}

// --- Grids

void Describe(EnumNames<GridLayoutGroup::Corner>& names) {
  using enum GridLayoutGroup::Corner;
  names(UpperLeft, "UpperLeft")(UpperRight, "UpperRight")(LowerLeft, "LowerLeft")(LowerRight, "LowerRight");
}

void Describe(EnumNames<GridLayoutGroup::Constraint>& names) {
  using enum GridLayoutGroup::Constraint;
  names(Flexible, "Flexible")(FixedColumnCount, "FixedColumnCount")(FixedRowCount, "FixedRowCount");
}

void GridLayoutGroup::Describe(Fields<GridLayoutGroup>& fields) {
  fields.Inherit<LayoutGroup>()("cellSize", &GridLayoutGroup::cell_size_)("spacing", &GridLayoutGroup::spacing_);
  fields("startCorner", &GridLayoutGroup::start_corner_)("startAxis", &GridLayoutGroup::start_axis_);
  fields("constraint", &GridLayoutGroup::constraint_)("constraintCount", &GridLayoutGroup::constraint_count_);
}

void GridLayoutGroup::SetConstraint(Constraint constraint, int count) {
  ChangeLayout(constraint_, constraint);
  ChangeLayout(constraint_count_, std::max(count, 1));
}

float GridLayoutGroup::LengthOf(int cells, Axis axis) const {
  const auto side = Along(axis);
  // There is one gap fewer than there are cells: 3 cells of 100 with a spacing of 10 take 3 * 110
  // - 10 = 320.
  return static_cast<float>(cells) * (cell_size_.*side + spacing_.*side) - spacing_.*side;
}

auto GridLayoutGroup::CellsThatFit() const -> Cells {
  const int count = static_cast<int>(Arranged().size()), fixed = std::max(constraint_count_, 1);
  if (constraint_ == Constraint::FixedColumnCount) return {fixed, std::max(DivideUp(count, fixed), 1)};
  if (constraint_ == Constraint::FixedRowCount) return {std::max(DivideUp(count, fixed), 1), fixed};
  const auto fit = [&](Axis axis) {
    const auto side = Along(axis);
    const float step = cell_size_.*side + spacing_.*side;
    // The last cell needs no gap after it, so one spacing is added to the room: 320 holds (320 +
    // 10) / 110 = 3 cells of 100 with a spacing of 10, where 320 / 110 would give 2.
    const float room = Object().GetRect().size.*side - PaddingAlong(axis) + spacing_.*side + slack;
    return step > 0 ? static_cast<int>(std::clamp(room / step, 1.f, 1e6f)) : std::numeric_limits<int>::max();
  };
  return {fit(Axis::Horizontal), fit(Axis::Vertical)};
}

auto GridLayoutGroup::CellsInUse(Cells fitting) const -> Cells {
  // An empty group counts as one child, since the upper bound of a clamp must not lie below the
  // lower one.
  const int count = std::max(static_cast<int>(Arranged().size()), 1);
  if (start_axis_ == Axis::Horizontal) {
    return {std::clamp(fitting.columns, 1, count), std::clamp(fitting.rows, 1, DivideUp(count, fitting.columns))};
  }
  return {std::clamp(fitting.columns, 1, DivideUp(count, fitting.rows)), std::clamp(fitting.rows, 1, count)};
}

auto GridLayoutGroup::PlaceInGrid(int index, Cells fitting, Cells in_use) const -> Cells {
  const bool is_horizontal = start_axis_ == Axis::Horizontal;
  const int per_line = is_horizontal ? fitting.columns : fitting.rows;
  Cells place = is_horizontal ? Cells{index % per_line, index / per_line} : Cells{index / per_line, index % per_line};
  const int corner = static_cast<int>(start_corner_);
  // Relies on the order of the corners: odd ones lie at the right, those from 2 on at the bottom.
  // With 5 children in 3 columns and 2 rows, filled by rows from LowerRight, index 4 comes to
  // column 1, row 1, and is mirrored to column 1, row 0.
  if (corner % 2 == 1) place.columns = in_use.columns - 1 - place.columns;
  if (corner / 2 == 1) place.rows = in_use.rows - 1 - place.rows;
  return place;
}

// A flexible grid could do with one column. It would rather be about square, and is then as high as its width makes it.
void GridLayoutGroup::MeasureLayout(Axis axis) {
  LayoutGroup::MeasureLayout(axis);
  const int count = static_cast<int>(Arranged().size());
  const bool is_flexible = constraint_ == Constraint::Flexible;
  const auto length = [&](int cells) { return LengthOf(cells, axis) + PaddingAlong(axis); };
  if (axis == Axis::Vertical) {
    const float height =
        length(is_flexible ? DivideUp(std::max(count, 1), CellsThatFit().columns) : CellsThatFit().rows);
    return SetSizesAlong(axis, {height, height, -1});
  }
  const int columns =
      is_flexible ? static_cast<int>(std::ceil(std::sqrt(static_cast<float>(count)))) : CellsThatFit().columns;
  SetSizesAlong(axis, {length(is_flexible ? 1 : columns), length(std::max(columns, 1)), -1});
}

// Only the height may tell how many columns there are.
void GridLayoutGroup::SetLayout(Axis axis) {
  // Done again in the vertical turn: with a vertical start axis, the rows that fit into the height
  // decide the column of each child.
  PlaceAlong(Axis::Horizontal);
  if (axis == Axis::Vertical) PlaceAlong(Axis::Vertical);
}

void GridLayoutGroup::PlaceAlong(Axis axis) {
  const auto side = Along(axis);
  const auto number = axis == Axis::Horizontal ? &Cells::columns : &Cells::rows;
  const Cells fitting = CellsThatFit(), in_use = CellsInUse(fitting);
  for (int i = 0; i < std::ssize(Arranged()); ++i) {
    // Unless BlockOf() is overridden, all cells in use are aligned as one, so a last line that is
    // not full keeps to the columns or rows of the others.
    const Cells block = BlockOf(i, fitting, in_use);
    const float start = StartOffset(axis, LengthOf(block.*number, axis));
    const auto cell = static_cast<float>(PlaceInGrid(i, fitting, block).*number);
    Place(*Arranged()[i], axis, start + (cell_size_.*side + spacing_.*side) * cell, cell_size_.*side);
  }
}

// --- Fitters

void Describe(EnumNames<ContentSizeFitter::Fit>& names) {
  using enum ContentSizeFitter::Fit;
  names(Unconstrained, "Unconstrained")(MinSize, "MinSize")(PreferredSize, "PreferredSize");
}

void ContentSizeFitter::Describe(Fields<ContentSizeFitter>& fields) {
  fields("horizontal", &ContentSizeFitter::horizontal_)("vertical", &ContentSizeFitter::vertical_);
  fields("maximum", &ContentSizeFitter::maximum_);
}

void ContentSizeFitter::Declare(ComponentRules& rules) {
  rules.OnlyOne<ContentSizeFitter>();
}

std::optional<float> ContentSizeFitter::FittedSize(Axis axis) const {
  const Fit fit = FitAlong(axis);
  if (fit == Fit::Unconstrained) return std::nullopt;
  const LayoutSizes sizes = SizesOf(Object(), axis);
  return std::min(fit == Fit::MinSize ? sizes.minimum : sizes.preferred, maximum_.*Along(axis));
}

void ContentSizeFitter::SetLayout(Axis axis) {
  const auto fitted = FittedSize(axis);
  if (!fitted) return;
  // Starts from the present size, so the other axis stays as it is. Layouts::Pass notices the
  // change and has the parent arranged again.
  Vec2 size = Object().GetRect().size;
  size.*Along(axis) = *fitted;
  Object().SetSize(size);
}

}  // namespace OrvikGames::Tamsic
