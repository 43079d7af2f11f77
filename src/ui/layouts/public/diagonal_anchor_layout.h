#pragma once

#include "engine/layout/layout_element.h"

namespace OrvikGames::Tamsic {

// Spreads the anchors of its children from the lower left to the upper right, or the other way on either axis. How far
// they lie from their anchors, and how large they are, is their own business.
class DiagonalAnchorLayout final : public Component, public ILayoutGroup {
 public:
  static void Describe(Fields<DiagonalAnchorLayout>& fields);

  void SetLayout(Axis axis) override;

 private:
  bool inverse_horizontal_ = false, inverse_vertical_ = false;
};

}  // namespace OrvikGames::Tamsic
