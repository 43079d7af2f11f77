#pragma once

#include <optional>

#include "engine/time/time.h"
#include "foundation/views/state_animation.h"

namespace OrvikGames::Tamsic {

class ConfigurableButton;
class LocalisedTimestamp;
class PurchaseStoreItem;

// What the views of the packs have in common that come again and again.
class ReturningPackView : public Component {
 public:
  static void Describe(Fields<ReturningPackView>& fields);

 protected:
  void OnStart() override;

  // Shows no time without one.
  void CountDownTo(std::optional<Instant> deadline);
  // The first state is there at once.
  void ShowState(StateAnimation::State state, bool can_open);

  Ref<LocalisedTimestamp> countdown_;
  Ref<ConfigurableButton> open_button_;
  Ref<StateAnimation> state_animation_;
  Ref<PurchaseStoreItem> purchase_component_;

 private:
  void OnEnable() override;
  void UpdateButton();

  Ref<SceneObject> halo_;
  std::optional<StateAnimation::State> state_;
  bool can_open_ = false;
};

}  // namespace OrvikGames::Tamsic
