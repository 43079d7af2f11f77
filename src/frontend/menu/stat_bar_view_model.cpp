/*
 * Dresses one stat bar after its definition and passes numbers and texts on to its controls. The
 * definition may come from the stored field, applied at the start, or later through
 * SetStatBarDefinition, which applies it at once.
 */
#include "stat_bar_view_model.h"

#include <utility>

#include "engine/scene/scene_object.h"
#include "engine/ui/image.h"
#include "foundation/texts/localised_text.h"
#include "ui/controls/countup_text.h"

namespace OrvikGames::Tamsic {

void StatBarViewModel::Describe(Fields<StatBarViewModel>& fields) {
  using Self = StatBarViewModel;
  fields("barDefinition", &Self::bar_definition_)("countupText", &Self::countup_text_);
  fields("iconOverlayText", &Self::icon_overlay_text_)("iconOverlayImage", &Self::icon_overlay_image_);
  fields("leftBitmap", &Self::left_bitmap_)("rightBitmap", &Self::right_bitmap_)("background", &Self::background_);
  fields("onProgress", &Self::on_progress_);
}

void StatBarViewModel::SetStatBarDefinition(Shared<const StatBarDefinition> definition) {
  bar_definition_ = std::move(definition);
  ApplyDefinition();
}

void StatBarViewModel::SetCountupProgress(const CountupProgressData& data) {
  countup_text_->SetProgress(data);
}

void StatBarViewModel::SetIconOverlayText(std::string_view text) {
  icon_overlay_text_->SetUnlocalisedText(text);
}

float StatBarViewModel::SetProgress(int progress, int total) {
  // The wired calls run before the count begins; SetCountupProgress does not run them.
  on_progress_();
  return countup_text_->SetProgress({.progress = progress, .total = total});
}

void StatBarViewModel::ApplyDefinition() {
  // Without a definition the bar stays as it looks now, also when a null one replaces another.
  if (!bar_definition_) return;
  const StatBarDefinition& look = *bar_definition_;
  left_bitmap_->SetSprite(look.left_icon);
  left_bitmap_->Object().SetActive(look.show_left_icon);
  right_bitmap_->SetSprite(look.right_icon);
  right_bitmap_->Object().SetActive(look.show_right_icon);
  // Since null changes nothing here, a background set by an earlier definition stays, too.
  if (look.background) background_->SetSprite(look.background);
  icon_overlay_text_->Object().SetActive(look.show_icon_text);
  icon_overlay_image_->SetActive(look.show_icon_overlay);
}

}  // namespace OrvikGames::Tamsic
