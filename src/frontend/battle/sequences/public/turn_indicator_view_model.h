/*
 * Declares a component that switches two turn indicators by clips. Both are inactive once it has
 * awoken, and what is shown lives in the scene objects, which is why its methods can be const.
 */
#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Animation;
struct Clip;

// Marks whose turn it is, all the time.
class TurnIndicatorViewModel final : public Component {
 public:
  static void Describe(Fields<TurnIndicatorViewModel>& fields);

  void SetTurnIndicator(bool is_player_turn) const;
  void DisableAllTurnIndicators() const;

 private:
  void OnAwake() override { DisableAllTurnIndicators(); }

  void PlayAnimation(const Ref<Animation>& player, bool active) const;

  Ref<Animation> player_turn_indicator_, enemy_turn_indicator_;
  Shared<const Clip> fade_in_clip_, fade_out_clip_, idle_clip_;
};

}  // namespace OrvikGames::Tamsic
