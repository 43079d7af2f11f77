#pragma once

#include <vector>

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

// On a screen that takes a while to build itself: the menu is shown when it is ready.
class WaitableScreen final : public Component {
 public:
  // One that is destroyed has finished.
  void AddWaitBehaviour(Component& component);
  void FinishBehaviour(Component& component) { std::erase(waitable_behaviours_, Ref(component)); }
  bool IsReady() const;

 private:
  std::vector<Ref<Component>> waitable_behaviours_;
};

}  // namespace OrvikGames::Tamsic
