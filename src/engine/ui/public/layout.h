#pragma once

#include "engine/records/enum_names.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

// For components that place or size objects. In each frame in which something has changed, those on shown objects are
// called before drawing, parents first, whether they are enabled or not.
class ILayoutController {
 public:
  virtual ~ILayoutController() = default;
  virtual void LayOut() = 0;
};

// Gives its object a ratio of width to height.
class AspectRatioFitter final : public Component, public ILayoutController {
 public:
  enum class Mode { WidthControlsHeight, HeightControlsWidth, FitInParent, CoverParent };

  static void Describe(Fields<AspectRatioFitter>& fields);
  static void Declare(ComponentRules& rules);

  float AspectRatio() const { return aspect_ratio_; }
  void SetAspectRatio(float ratio) { Change(aspect_ratio_, ratio); }
  void LayOut() override;

 private:
  void OnEnable() override { LayOut(); }

  Mode mode_ = Mode::FitInParent;
  float aspect_ratio_ = 1;
};

void Describe(EnumNames<AspectRatioFitter::Mode>& names);

}  // namespace OrvikGames::Tamsic
