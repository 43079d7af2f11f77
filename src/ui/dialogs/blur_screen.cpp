/*
 * Turns the present screen into a small blurred texture, which BlurScreen puts into its RawImage
 * whenever it is enabled.
 */
#include "blur_screen.h"

#include <algorithm>

#include "engine/runtime/engine.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/image.h"

namespace OrvikGames::Tamsic {

Shared<const Texture> BlurScreenshot::ScreenshotToTexture() {
  const Pixels screen = engine_->Capture();
  // One factor for both sides keeps the shape: 1024 by 512 gives 0.125, thus 128 by 64. Neither
  // side falls below 1.
  const float scale = screenshot_size / static_cast<float>(std::max(screen.width, screen.height));
  const auto shrunk = [&](int side) { return std::max(static_cast<int>(static_cast<float>(side) * scale), 1); };
  return std::make_shared<Texture>(screen.Shrunk(shrunk(screen.width), shrunk(screen.height)).Blurred());
}

void BlurScreen::Declare(ComponentRules& rules) {
  rules.Needs<RawImage>();
}

void BlurScreen::OnEnable() {
  Object().GetComponent<RawImage>()->SetTexture(screenshot_->ScreenshotToTexture());
}

}  // namespace OrvikGames::Tamsic
