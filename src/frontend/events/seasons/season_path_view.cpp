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
  progress_arrow_->Set(&Placement::anchor_min, {0.5f, path.progress});
  progress_arrow_->Set(&Placement::anchor_max, {0.5f, path.progress});
}

}  // namespace OrvikGames::Tamsic
