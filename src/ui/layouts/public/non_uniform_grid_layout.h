#pragma once

#include <vector>

#include "engine/layout/layout_groups.h"

namespace OrvikGames::Tamsic {

struct Screen;

// Lets children of different sizes flow like the words of a text, line after line. A screen that is wider than high can
// have its own spacing, and its own number of children in a line.
class NonUniformGridLayout final : public LayoutGroup {
 public:
  using Corner = GridLayoutGroup::Corner;
  using Constraint = GridLayoutGroup::Constraint;

  static void Describe(Fields<NonUniformGridLayout>& fields);

  void MeasureLayout(Axis axis) override;
  void SetLayout(Axis axis) override;

 private:
  struct ChildPosition {
    Ref<SceneObject> transform;
    Vec2 position;  // from the upper left of the content
  };
  struct Content {
    std::vector<ChildPosition> children;
    Vec2 size;
  };

  void OnEnable() override;
  void OnUpdate() override;

  Vec2 GetSpacing() const;
  int GetConstraintCount() const;
  // How many children a line takes, unless their sizes tell.
  int CapacityOf(int line) const;
  Content Flow() const;
  // The length across the lines, which is all that it asks for.
  void MeasureLines(const Content& content);
  void PlaceAlong(Axis axis, const Content& content);

  Need<const Screen> screen_{this};
  Axis start_axis_ = Axis::Horizontal;
  Vec2 spacing_, landscape_spacing_;
  Corner start_corner_ = Corner::UpperLeft;
  Constraint constraint_ = Constraint::Flexible;
  int constraint_count_ = 1, landscape_constraint_count_ = 1;
  bool is_landscape_ = false;
};

}  // namespace OrvikGames::Tamsic
