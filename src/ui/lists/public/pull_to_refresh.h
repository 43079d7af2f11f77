#pragma once

#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class CanvasGroup;
class ScrollView;

// On a list: the player asks for it anew by pulling it down, further than its indicator is high, and letting go.
class PullToRefresh final : public Component {
 public:
  static void Describe(Fields<PullToRefresh>& fields);
  static void Declare(ComponentRules& rules);

  Observable<Unit> Pulled();

 private:
  void OnLateUpdate() override;

  Ref<CanvasGroup> indicator_;  // comes in with the pull

  float distance_ = 0;
  bool is_held_ = false;
  Delegate<> pulled_;
};

}  // namespace OrvikGames::Tamsic
