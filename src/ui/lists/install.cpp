#include "ui/lists/install.h"

#include "engine/scene/installation.h"
#include "ui/lists/base_scroll_rect.h"
#include "ui/lists/scrolling_content.h"

namespace OrvikGames::Tamsic {

void InstallLists(Installation& game) {
  game.Components<BaseScrollRect, ScrollingContent>();
}

}  // namespace OrvikGames::Tamsic
