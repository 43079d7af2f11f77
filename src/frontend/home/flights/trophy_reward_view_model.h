/*
 * Declares the scene component that turns a faction and an outcome into a trophy's look.
 */
#pragma once

#include <string>

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Animation;
class MappedSpriteImage;

// A trophy that is won or lost: content/home/flights/trophy.xml.
class TrophyRewardViewModel final : public Component {
 public:
  static void Describe(Fields<TrophyRewardViewModel>& fields);

  // Uses the four links without checking them, so the scene has to fill them in first.
  void SetReward(const std::string& faction, bool is_loss);

 private:
  Ref<MappedSpriteImage> trophy_image_, trophy_loss_image_;
  Ref<SceneObject> trophy_removed_elements_;
  Ref<Animation> animation_player_;
};

}  // namespace OrvikGames::Tamsic
