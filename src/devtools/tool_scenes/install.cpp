/*
 * Registers the card screenshot and screen viewer components, along with their panels, in an
 * installation, so that scenes can be built from them.
 */
#include "devtools/tool_scenes/install.h"

#include "engine/scene/installation.h"

#include "card_screenshot_panel.h"
#include "card_screenshot_tool.h"
#include "screen_viewer_tool.h"

namespace OrvikGames::Tamsic {

void InstallToolScenes(Installation& game) {
  game.Components<CardScreenshotPanel, CardScreenshotTool, ScreenStackSimulator, ScreenViewerPanel, ScreenViewerTool>();
}

}  // namespace OrvikGames::Tamsic
