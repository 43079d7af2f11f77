#pragma once

#include <optional>

#include "engine/layout/layout_element.h"
#include "ui/tooltips/i_tooltip_service.h"

namespace OrvikGames::Tamsic {

struct Screen;

// Gives a bubble the size that its content asks for, and a place beside its target: whole on the screen, and off the
// target as long as there is room for that. Without a target it is in the middle. One that belongs to its parent stays
// beside that.
class TooltipController final : public Component, public ILayoutController {
 public:
  static void Describe(Fields<TooltipController>& fields);

  // The target is on the screen, in pixels.
  void SetPosition(std::optional<Rect> target, TooltipPositioningType positioning_type);

  void SetLayout(Axis axis) override;

 private:
  void OnLateUpdate() override;
  // What is seen there, in the space that the bubble is placed in.
  Rect InParent(const Rect& area) const;
  void PlaceBeside(const Rect& target, const Rect& room);

  Need<const Screen> screen_{this};
  // Its origin touches the bubble, and it points downwards.
  Ref<SceneObject> pointer_;
  // The least distances to the edges of the screen, and from the pointer's middle to those of the bubble.
  float border_ = 20, shift_buffer_ = 0;
  float max_width_ = 0;
  bool beside_parent_ = false;
  std::optional<Rect> target_;
  Rect safe_area_;  // as its parent sees it
  TooltipPositioningType positioning_type_ = TooltipPositioningType::Auto;
};

}  // namespace OrvikGames::Tamsic
