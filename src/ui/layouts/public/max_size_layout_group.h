#pragma once

#include "engine/layout/layout_groups.h"

namespace OrvikGames::Tamsic {

// A column that gives itself the size that it asks for, and neither asks for more than a greatest size nor takes it.
class MaxSizeLayoutGroup final : public VerticalLayoutGroup {
 public:
  using Fit = ContentSizeFitter::Fit;

  static void Describe(Fields<MaxSizeLayoutGroup>& fields);

  // 0 is no limit.
  void SetMaxSize(Vec2 size) { ChangeLayout(max_size_, size); }
  void SetFit(Axis axis, Fit fit) { ChangeLayout(axis == Axis::Horizontal ? horizontal_fit_ : vertical_fit_, fit); }

  LayoutSizes SizesAlong(Axis axis) const override;
  void SetLayout(Axis axis) override;

 private:
  float LimitAlong(Axis axis) const;

  Vec2 max_size_;
  Fit horizontal_fit_ = Fit::Unconstrained, vertical_fit_ = Fit::Unconstrained;
};

}  // namespace OrvikGames::Tamsic
