#pragma once

#include <vector>

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

// On a screen that takes a while to build itself: the menu is shown when it is ready.
class WaitableScreen final : public Component {
 public:
  void AddWaitBehaviour(const Component& component);
  void FinishBehaviour(const Component& component) { std::erase(waitable_behaviours_, &component); }
  bool IsReady() const { return waitable_behaviours_.empty(); }

 private:
  std::vector<const Component*> waitable_behaviours_;
};

}  // namespace OrvikGames::Tamsic
