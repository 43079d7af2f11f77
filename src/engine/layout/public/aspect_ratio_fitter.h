/*
 * Declares a component that takes part in layout as a controller only: it asks for no size of its
 * own, and a new ratio goes through ChangeLayout().
 */
#pragma once

#include "engine/layout/layout_element.h"
#include "engine/records/enum_names.h"

namespace OrvikGames::Tamsic {

// Gives its object a ratio of width to height.
class AspectRatioFitter final : public Component, public ILayoutController {
 public:
  enum class Mode { WidthControlsHeight, HeightControlsWidth, FitInParent, CoverParent };

  static void Describe(Fields<AspectRatioFitter>& fields);
  static void Declare(ComponentRules& rules);

  float AspectRatio() const { return aspect_ratio_; }
  void SetAspectRatio(float ratio) { ChangeLayout(aspect_ratio_, ratio); }

  void SetLayout(Axis axis) override;

 private:
  // Asks for a new layout whichever field was animated.
  void OnAnimated() override { MarkLayout(); }

  Mode mode_ = Mode::FitInParent;
  float aspect_ratio_ = 1;
};

void Describe(EnumNames<AspectRatioFitter::Mode>& names);

}  // namespace OrvikGames::Tamsic
