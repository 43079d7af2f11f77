/*
 * Draws progress as the fill of an image. SetProgress redraws only when the value changes, while
 * start and animation redraw regardless.
 */
#include "ui/controls/progress_bar.h"

#include "engine/scene/links.h"
#include "engine/ui/image.h"

namespace OrvikGames::Tamsic {

void ProgressBar::Describe(Fields<ProgressBar>& fields) {
  fields("fillImage", &ProgressBar::fill_image_)("progress", &ProgressBar::progress_);
  fields("minFillAmount", &ProgressBar::min_fill_amount_);
  fields("progressSprite", &ProgressBar::progress_sprite_)("completeSprite", &ProgressBar::complete_sprite_);
}

void ProgressBar::SetProgress(float progress) {
  if (std::exchange(progress_, progress) != progress) Draw();
}

void ProgressBar::Draw() {
  const bool has_begun = progress_ > 0;
  // With a minimum of 0.1, progress 0.5 fills 0.1 + 0.9 * 0.5 = 0.55, and progress 1 still fills
  // the whole bar.
  const float amount = has_begun ? min_fill_amount_ + (1 - min_fill_amount_) * progress_ : 0;
  fill_image_->SetEnabled(has_begun);
  if (progress_sprite_ && complete_sprite_) fill_image_->SetSprite(amount < 1 ? progress_sprite_ : complete_sprite_);
  fill_image_->SetFillAmount(amount);
}

}  // namespace OrvikGames::Tamsic
