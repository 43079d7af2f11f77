#pragma once

#include <memory>

#include "engine/draw/texture.h"

namespace OrvikGames::Tamsic {

// Pictures of what is on the screen, small and blurred, to lie behind what comes next.
class IBlurScreenshot {
 public:
  virtual ~IBlurScreenshot() = default;
  virtual Shared<const Texture> ScreenshotToTexture() = 0;
};

}  // namespace OrvikGames::Tamsic
