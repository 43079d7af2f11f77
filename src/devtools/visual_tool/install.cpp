/*
 * Registers the visual test tool and its panel in an installation, so that scenes can hold both.
 */
#include "devtools/visual_tool/install.h"

#include "engine/scene/installation.h"

#include "trait_visual_test_tool.h"
#include "visual_tool_panel.h"

namespace OrvikGames::Tamsic {

void InstallVisualTool(Installation& game) {
  game.Components<TraitVisualTestTool, VisualToolPanel>();
}

}  // namespace OrvikGames::Tamsic
