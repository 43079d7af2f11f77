#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <utility>

#include "engine/input/pointer.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class Clock;
struct Screen;

// Turns something over when a finger sweeps sideways across it, fast enough to give it the swing.
class DragRotationArea final : public Component, public IPointerHandler {
 public:
  enum class DragDirection { Right, Left };

  static void Describe(Fields<DragRotationArea>& fields);

  // Called at most once for each drag.
  void SetOnDoRotate(std::function<void(DragDirection)> on_do_rotate) { on_do_rotate_ = std::move(on_do_rotate); }

  bool Handles(PointerEvent::Kind kind) const override;
  void OnPointer(const PointerEvent& event) override;

 private:
  // In degrees a second; positive to the right.
  float DragSpeed(const PointerEvent& event);
  void CalculateSpin(const PointerEvent& event);

  Need<const Clock> clock_{this};
  Need<const Screen> screen_{this};
  // The speed at which a finger turns it that crosses the screen in a second.
  float drag_rotate_speed_modifier_ = 0.5f;
  float drag_max_speed_ = 1440, drag_deceleration_ = 360;
  // It turns over if it would swing on by more than this.
  float flip_angle_ = 45;
  std::function<void(DragDirection)> on_do_rotate_;
  bool dragging_ = false;
  // In this frame, which can bring several events.
  std::uint64_t frame_ = 0;
  float moved_ = 0;
};

}  // namespace OrvikGames::Tamsic
