#pragma once

#include "engine/layout/layout_groups.h"

namespace OrvikGames::Tamsic {

struct Screen;

// Children below each other while the window is upright, and side by side while it is wide; or the other way round.
class TurningLayoutGroup final : public LinearLayoutGroup {
 public:
  static void Describe(Fields<TurningLayoutGroup>& fields);

  void MeasureLayout(Axis axis) override;
  void SetLayout(Axis axis) override { ArrangeAlong(axis, direction_); }

 private:
  void OnEnable() override { OnUpdate(); }
  void OnUpdate() override;

  Need<const Screen> screen_{this};
  bool is_row_upright_ = false;
  Axis direction_ = Axis::Vertical;
};

}  // namespace OrvikGames::Tamsic
