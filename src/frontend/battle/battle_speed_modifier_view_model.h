#pragma once

#include <vector>

#include "engine/draw/texture.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Button;
class Clock;
class IGameConfig;
class Image;

// The button that makes battles faster, from one option to the next. What the player chooses holds for the next battle,
// too. It sets the speed as soon as it is shown.
class BattleSpeedModifierViewModel final : public Component {
 public:
  struct SpeedOption {
    float speed = 1;
    Shared<const Sprite> sprite;

    static void Describe(Fields<SpeedOption>& fields);
  };

  static void Describe(Fields<BattleSpeedModifierViewModel>& fields);

 private:
  void OnEnable() override;

  void SetGameSpeed(int index);
  void IncrementSpeedIndex();

  Need<Clock> clock_{this};
  Need<IGameConfig> game_config_{this};
  std::vector<SpeedOption> speed_options_;
  Ref<Image> display_image_;
  Ref<Button> speed_modifier_button_;
};

}  // namespace OrvikGames::Tamsic
