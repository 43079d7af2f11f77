/*
 * Registers the layout components in a single call, which InstallUi makes along with those for the
 * other areas. A layout type added to the list needs its header included above.
 */
#include "ui/layouts/install.h"

#include "engine/scene/installation.h"
#include "ui/layouts/central_grid_layout_group.h"
#include "ui/layouts/child_aspect_ratio_fitter.h"
#include "ui/layouts/diagonal_anchor_layout.h"
#include "ui/layouts/max_size_layout_group.h"
#include "ui/layouts/non_uniform_grid_layout.h"
#include "ui/layouts/scale_to_fit.h"
#include "ui/layouts/turning_layout_group.h"

namespace OrvikGames::Tamsic {

void InstallLayouts(Installation& game) {
  game.Components<CentralGridLayoutGroup, ChildAspectRatioFitter, DiagonalAnchorLayout, MaxSizeLayoutGroup,
                  NonUniformGridLayout, ScaleToFit, TurningLayoutGroup>();
}

}  // namespace OrvikGames::Tamsic
