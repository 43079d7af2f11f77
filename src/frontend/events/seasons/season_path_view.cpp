/*
 * Draws the stretch of the way up beside one row: the fill reaches up to the row's progress, and
 * an arrow marks the same height if the way ends here.
 */
#include "season_path_view.h"

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

#include "season_screen_model.h"

namespace OrvikGames::Tamsic {

void SeasonPathView::Describe(Fields<SeasonPathView>& fields) {
  fields("progressFill", &SeasonPathView::progress_fill_)("progressArrow", &SeasonPathView::progress_arrow_);
}

void SeasonPathView::Show(const SeasonPath& path) const {
  progress_fill_->Set(&Placement::anchor_max, {1, path.progress});
  progress_arrow_->SetActive(path.ends_here);
  Placement placement = progress_arrow_->GetPlacement();
  // Both anchors get one height, so the arrow is tied to a single point.
  placement.anchor_min.y = placement.anchor_max.y = path.progress;
  // At either end of the ladder, all of it has to be seen.
  placement.pivot.y = path.progress == 0 || path.progress == 1 ? path.progress : 0.5f;
  progress_arrow_->SetPlacement(placement);
}

}  // namespace OrvikGames::Tamsic
