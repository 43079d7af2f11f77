/*
 * Moves the mask offset of an image's material from 1 to 0 over the set time, and then starts
 * again.
 */
#include "frontend/battle/visuals/mask_offset.h"

#include <algorithm>

#include "engine/loop/clock.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/image.h"

namespace OrvikGames::Tamsic {

void MaskOffset::Describe(Fields<MaskOffset>& fields) {
  fields("animLength", &MaskOffset::anim_length_);
}

void MaskOffset::Declare(ComponentRules& rules) {
  rules.Needs<Image>();
}

void MaskOffset::OnStart() {
  image_ = Object().GetComponent<Image>();
}

void MaskOffset::OnUpdate() {
  current_time_ += clock_->FrameSeconds();
  // A length of 0 or less counts as finished, which avoids the division and holds the offset at 0.
  const double share = anim_length_ > 0 ? std::min(current_time_ / anim_length_, 1.0) : 1;
  image_->OwnMaterial().Set("_MaskOffset", static_cast<float>(1 - share));
  // The full share has been written by now, so the end is shown for a frame before the next round
  // begins.
  if (share >= 1) current_time_ = 0;
}

}  // namespace OrvikGames::Tamsic
