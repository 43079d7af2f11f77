#pragma once

#include "engine/container/need.h"
#include "engine/scene/component_type.h"
#include "ui/dialogs/blur_screenshot.h"

namespace OrvikGames::Tamsic {

class Engine;

class BlurScreenshot final : public IBlurScreenshot, public HasNeeds {
 public:
  Shared<const Texture> ScreenshotToTexture() override;

 private:
  // Of the longer side.
  static constexpr float screenshot_size = 128;

  Need<Engine> engine_{this};
};

// Each time that it is shown, the RawImage beside it gets a picture of what was on the screen before.
class BlurScreen final : public Component {
 public:
  static void Declare(ComponentRules& rules);

 private:
  void OnEnable() override;

  Need<IBlurScreenshot> screenshot_{this};
};

}  // namespace OrvikGames::Tamsic
