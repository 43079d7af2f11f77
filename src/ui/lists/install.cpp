#include "ui/lists/install.h"

#include "engine/scene/installation.h"
#include "ui/lists/base_scroll_rect.h"
#include "ui/lists/grid_layout_group_optimised.h"
#include "ui/lists/layout_group_pooler.h"
#include "ui/lists/scrolling_content.h"

namespace OrvikGames::Tamsic {

void InstallLists(Installation& game) {
  game.Components<BaseScrollRect, GridLayoutGroupOptimised, LayoutGroupPooler, ScrollingContent>();
}

}  // namespace OrvikGames::Tamsic
