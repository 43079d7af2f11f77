#pragma once

#include "engine/layout/layout_element.h"

namespace OrvikGames::Tamsic {

// Shares its room out in equal cells, and makes each child as large as its cell allows at this ratio of width to
// height. It places none.
class ChildAspectRatioFitter final : public Component, public ILayoutGroup {
 public:
  static void Describe(Fields<ChildAspectRatioFitter>& fields);

  void SetLayout(Axis axis) override;

 private:
  float aspect_ratio_ = 1;
  bool horizontal_ = false;
};

}  // namespace OrvikGames::Tamsic
