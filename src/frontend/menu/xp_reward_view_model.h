#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class LocalisedText;

// The badge that flies into the top bar, and says how much experience that is.
class XPRewardViewModel final : public Component {
 public:
  static void Describe(Fields<XPRewardViewModel>& fields);

  void SetReward(int xp_reward);

 private:
  Ref<LocalisedText> xp_reward_text_;
};

}  // namespace OrvikGames::Tamsic
