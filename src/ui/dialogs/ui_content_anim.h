#pragma once

#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class StateAnimation;

// Within a content: how that comes and goes. See DialogAnimState.
class UiContentAnim final : public Component {
 public:
  static void Describe(Fields<UiContentAnim>& fields);

  // They end when it is fully seen, or gone.
  Routine ShowDialog(bool instant);
  Routine HideDialog();

 private:
  Ref<StateAnimation> dialog_animation_;
};

}  // namespace OrvikGames::Tamsic
