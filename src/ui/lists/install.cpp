/*
 * Registers the list components and binds the pool of page dots.
 */
#include "ui/lists/install.h"

#include "engine/scene/installation.h"
#include "ui/lists/base_scroll_rect.h"
#include "ui/lists/grid_layout_group_optimised.h"
#include "ui/lists/growing_cells.h"
#include "ui/lists/layout_group_pooler.h"
#include "ui/lists/page_indicator_view_model.h"
#include "ui/lists/page_strip.h"
#include "ui/lists/paginated_scroller.h"
#include "ui/lists/pull_to_refresh.h"
#include "ui/lists/scrolling_content.h"

namespace OrvikGames::Tamsic {

void InstallLists(Installation& game) {
  // PooledLayout is not listed itself, but its kinds GridLayoutGroupOptimised and
  // LayoutGroupPooler are, and both take over its fields in Describe.
  game.Components<BaseScrollRect, GridLayoutGroupOptimised, GrowingCells, LayoutGroupPooler, PageIndicatorViewModel,
                  PageStrip, PaginatedScroller, PullToRefresh, ScrollingContent>();
  // The pool is bound with an initial size of 8 dots.
  BindPool<PageIndicatorViewModel::Pool>(game, "widgets/pageDot", {.initial_size = 8});
}

}  // namespace OrvikGames::Tamsic
