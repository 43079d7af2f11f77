#pragma once

#include "engine/routines/routine.h"
#include "engine/scene/component.h"
#include "frontend/store/shop/pressed_pack.h"

namespace OrvikGames::Tamsic {

class Animation;
class Button;
class DownloadedSprite;

// A pack before its cards are dealt: its clip brings it from where it was pressed to the middle, and lets it burst.
class PackOpening final : public Component {
 public:
  static void Describe(Fields<PackOpening>& fields);

  // Ends at once when the player presses on, and leaves nothing behind however it ends.
  Routine Play(PressedPack::Press pack);

 private:
  void OnStart() override;
  void OnAnimated() override;

  Ref<DownloadedSprite> pack_image_;
  Ref<Animation> animation_;
  Ref<Button> hurry_button_;
  // The share of its way that lies behind it.
  float way_ = 0;
  Vec2 start_;
};

}  // namespace OrvikGames::Tamsic
