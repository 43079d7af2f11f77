#pragma once

#include "engine/controls/button.h"

namespace OrvikGames::Tamsic {

class Animator;

// A button that shows its states in two ways at once.
class DualTransitionButton final : public Button {
 public:
  static void Describe(Fields<DualTransitionButton>& fields);

 private:
  void OnStateChanged(ControlState state, bool is_instant) override;

  Transition secondary_transition_ = Transition::Tint;
  StateColours secondary_colours_;
  StateSprites secondary_sprite_state_;
  StateTriggers secondary_animation_triggers_;
  Ref<Animator> secondary_animator_;
};

// A button that shows its states on all graphics below its target.
class MultiImageButton final : public Button {
 private:
  void OnStateChanged(ControlState state, bool is_instant) override;
};

}  // namespace OrvikGames::Tamsic
