#pragma once

#include <limits>
#include <optional>
#include <vector>

#include "engine/layout/layout_element.h"
#include "engine/records/enum_names.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

// The root of those that place the children of their object, with what they need for it. Hidden children and ignored
// ones do not count.
class LayoutGroup : public Component, public ILayoutElement, public ILayoutGroup {
 public:
  // Where the children lie if they leave room.
  enum class Alignment {
    UpperLeft,
    UpperCentre,
    UpperRight,
    MiddleLeft,
    MiddleCentre,
    MiddleRight,
    LowerLeft,
    LowerCentre,
    LowerRight,
  };

  static void Describe(Fields<LayoutGroup>& fields);
  static void Declare(ComponentRules& rules);

  const Borders& Padding() const { return padding_; }
  void SetPadding(const Borders& padding) { ChangeLayout(padding_, padding); }
  Alignment ChildAlignment() const { return alignment_; }

  // Lists the children, once in each layout.
  void MeasureLayout(Axis axis) override;
  LayoutSizes SizesAlong(Axis axis) const override { return sizes_[static_cast<int>(axis)]; }

 protected:
  const std::vector<Ref<SceneObject>>& Arranged() const { return arranged_; }
  void ListChildren();
  void SetSizesAlong(Axis axis, const LayoutSizes& sizes) { sizes_[static_cast<int>(axis)] = sizes; }

  // Both sides together.
  float PaddingAlong(Axis axis) const;
  // 0 at the left and at the top, 1 at the right and at the bottom.
  float AlignmentAlong(Axis axis) const;
  // How far from the left or the top the first child begins, if all together take `required`.
  float StartOffset(Axis axis, float required) const;
  // Puts the child so far from the left or the top of the group. Without a size it keeps its own.
  static void Place(SceneObject& child, Axis axis, float offset, std::optional<float> size = {}, float scale = 1);

 private:
  void OnAnimated() override { MarkLayout(); }

  Borders padding_;
  Alignment alignment_ = Alignment::UpperLeft;
  std::vector<Ref<SceneObject>> arranged_;  // some may go before they are placed
  LayoutSizes sizes_[2];
};

void Describe(EnumNames<LayoutGroup::Alignment>& names);

// Children in a row or in a column.
class LinearLayoutGroup : public LayoutGroup {
 public:
  static void Describe(Fields<LinearLayoutGroup>& fields);

  float Spacing() const { return spacing_; }

 protected:
  void MeasureAlong(Axis axis, Axis direction);
  void ArrangeAlong(Axis axis, Axis direction);

 private:
  // What is told of one axis: whether the children get the sizes that they ask for, whether all of them share what is
  // left, and whether their scale counts.
  struct Rules {
    bool controls_size, expands, uses_scale;
  };
  struct Child {
    SceneObject* object;
    LayoutSizes sizes;
    float scale;
  };

  Rules RulesAlong(Axis axis) const;
  std::vector<Child> ChildrenAlong(Axis axis) const;
  void ArrangeAcross(Axis axis);
  void ArrangeInLine(Axis axis);
  // In the room that it has been given.
  void PlaceIn(const Child& child, Axis axis, float offset, float room);

  float spacing_ = 0;
  bool controls_width_ = false, controls_height_ = false;
  bool expands_width_ = false, expands_height_ = false;
  bool uses_scale_x_ = false, uses_scale_y_ = false;
  bool is_reversed_ = false;
};

class HorizontalLayoutGroup : public LinearLayoutGroup {
 public:
  void MeasureLayout(Axis axis) override;
  void SetLayout(Axis axis) override { ArrangeAlong(axis, Axis::Horizontal); }
};

class VerticalLayoutGroup : public LinearLayoutGroup {
 public:
  void MeasureLayout(Axis axis) override;
  void SetLayout(Axis axis) override { ArrangeAlong(axis, Axis::Vertical); }
};

// Children of one size, in lines.
class GridLayoutGroup : public LayoutGroup {
 public:
  enum class Corner { UpperLeft, UpperRight, LowerLeft, LowerRight };
  enum class Constraint { Flexible, FixedColumnCount, FixedRowCount };

  static void Describe(Fields<GridLayoutGroup>& fields);

  Vec2 CellSize() const { return cell_size_; }
  void SetCellSize(Vec2 size) { ChangeLayout(cell_size_, size); }
  Vec2 Spacing() const { return spacing_; }
  void SetSpacing(Vec2 spacing) { ChangeLayout(spacing_, spacing); }
  Axis StartAxis() const { return start_axis_; }
  Corner StartCorner() const { return start_corner_; }
  void SetConstraint(Constraint constraint, int count);

  void MeasureLayout(Axis axis) override;
  void SetLayout(Axis axis) override;

 protected:
  // How many cells lie side by side, and how many above each other.
  struct Cells {
    int columns, rows;
  };
  // As many as fit, or as were asked for.
  Cells CellsThatFit() const;
  // Those that the children take.
  Cells CellsInUse(Cells fitting) const;
  // What so many cells take, with the spacing between them.
  float LengthOf(int cells, Axis axis) const;
  // Of a child in the lines, counted from the left and the top.
  Cells PlaceInGrid(int index, Cells fitting, Cells in_use) const;

 private:
  // The cells that are aligned as one with that of a child.
  virtual Cells BlockOf(int /*index*/, Cells /*fitting*/, Cells in_use) const { return in_use; }
  void PlaceAlong(Axis axis);

  Vec2 cell_size_ = {100, 100}, spacing_;
  Corner start_corner_ = Corner::UpperLeft;
  Axis start_axis_ = Axis::Horizontal;
  Constraint constraint_ = Constraint::Flexible;
  int constraint_count_ = 2;
};

void Describe(EnumNames<Axis>& names);
void Describe(EnumNames<GridLayoutGroup::Corner>& names);
void Describe(EnumNames<GridLayoutGroup::Constraint>& names);

// Gives its object the size that the object asks for.
class ContentSizeFitter : public Component, public ILayoutController {
 public:
  enum class Fit { Unconstrained, MinSize, PreferredSize };

  static void Describe(Fields<ContentSizeFitter>& fields);
  static void Declare(ComponentRules& rules);

  Fit FitAlong(Axis axis) const { return axis == Axis::Horizontal ? horizontal_ : vertical_; }
  void SetFit(Axis axis, Fit fit) { ChangeLayout(axis == Axis::Horizontal ? horizontal_ : vertical_, fit); }

  void SetLayout(Axis axis) override;

 protected:
  // What it asks for along the axis, by the fit; none if that is not constrained.
  std::optional<float> FittedSize(Axis axis) const;

 private:
  void OnAnimated() override { MarkLayout(); }

  Fit horizontal_ = Fit::Unconstrained, vertical_ = Fit::Unconstrained;
  // However much the object asks for.
  Vec2 maximum_ = {std::numeric_limits<float>::max(), std::numeric_limits<float>::max()};
};

void Describe(EnumNames<ContentSizeFitter::Fit>& names);

}  // namespace OrvikGames::Tamsic
