/*
 * Turns a multiplier into a bar of two images, a signed percentage, a sound and a burst at either
 * end. SetFillValue writes the text at once and settles the target; then Pose jumps there, or
 * AnimateProgress calls Pose frame by frame and Burst at the end. The old routine has to stop
 * before target_value_ changes, because it reads that field in each frame. The flash runs in a
 * routine of its own and leaves the fill alone.
 */
#include "frontend/battle/hud/boost_bar_visual_controller.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/loop/clock.h"
#include "engine/particles/particle_system.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/whole_numbers.h"
#include "engine/ui/image.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr float neutral = 1;

// NaN fails the comparison too, so it counts as 1, like 0 and anything negative.
float ValidMultiplier(float value) {
  return value > 0 ? value : neutral;
}

Routine Hold(float seconds) {
  co_await WaitFor(FromSeconds(seconds), ClockKind::Game);
}

}  // namespace

void BoostBarVisualController::Describe(Fields<BoostBarVisualController>& fields) {
  using Self = BoostBarVisualController;
  fields("raisedImage", &Self::raised_image_)("loweredImage", &Self::lowered_image_)("valueText", &Self::value_text_);
  fields("minVFX", &Self::min_vfx_)("maxVFX", &Self::max_vfx_)("vfxEmitCount", &Self::vfx_emit_count_);
  fields("minValue", &Self::min_value_)("maxValue", &Self::max_value_);
  fields("fillSpeed", &Self::fill_speed_)("maxAnimTime", &Self::max_anim_time_)("waitTime", &Self::wait_time_);
  fields("activeHighlight", &Self::active_highlight_)("delayActiveHighlight", &Self::delay_active_highlight_);
  fields("highlightTime", &Self::highlight_time_)("buffHighlightColour", &Self::buff_highlight_colour_);
  fields("nerfHighlightColour", &Self::nerf_highlight_colour_);
}

// Clamped before the cast, since a huge float would not fit an int. 0.75 gives -25, and 0 gives 0
// because it counts as 1.
int BoostBarVisualController::PercentOf(float multiplier) {
  return static_cast<int>(RoundToEven(Clamp((ValidMultiplier(multiplier) - neutral) * 100, -100, 999)));
}

RoutineHandle BoostBarVisualController::SetFillValue(float value, bool wait_for_anim, bool instant) {
  ShowPercent(PercentOf(value));
  // The bar stops at its range, the text does not: by default, 3 shows +200% on a bar that ends at
  // 2.
  const float target = Clamp(ValidMultiplier(value), min_value_, max_value_);
  const bool is_seen = IsActiveAndEnabled() && !instant;
  // Going from 3 to 4 ends here, as both clamp to 2. A fill under way runs on, and whoever waits
  // gets a plain delay.
  if (target == target_value_) {
    return is_seen && wait_for_anim ? Routines().Start(Hold(wait_time_)) : RoutineHandle();
  }
  update_routine_.Stop();
  target_value_ = target;
  if (!is_seen) {
    Pose(target);
    return {};
  }
  audio_service_->TriggerEvent(target > current_value_ ? "battle_multiplier_up" : "battle_multiplier_down");
  // By default, 1 to 1.25 takes 0.25 / 0.5 = 0.5 s, while 1 to 2 would take 2 s and is cut to 1.
  const float seconds = std::min(std::abs(target - current_value_) / fill_speed_, max_anim_time_);
  update_routine_ = Routines().Start(AnimateProgress(seconds));
  return wait_for_anim ? update_routine_ : RoutineHandle();
}

void BoostBarVisualController::OnDisable() {
  Pose(target_value_);
  active_highlight_->SetColour({1, 1, 1, 0});
}

Routine BoostBarVisualController::AnimateProgress(float seconds) {
  // Kept apart because Pose overwrites current_value_ in each frame. With 0 seconds the loop is
  // skipped, and the division with it.
  const float start = current_value_;
  for (float time = 0; time < seconds; time += static_cast<float>(clock_->FrameSeconds())) {
    Pose(start + time / seconds * (target_value_ - start));
    co_await NextFrame();
  }
  Pose(target_value_);
  Burst();
}

// In the half that the bar leaves free.
void BoostBarVisualController::ShowPercent(int percent) {
  if (!value_text_) return;
  const bool is_raised = percent > 0;
  SceneObject& place = value_text_->Object();
  place.Set(&Placement::anchor_min, {is_raised ? 0 : 0.5f, 0});
  place.Set(&Placement::anchor_max, {is_raised ? 0.5f : 1, 1});
  value_text_->SetUnlocalisedText(percent == 0 ? "" : Format("{0}{1}%", is_raised ? "+" : "−", std::abs(percent)));
}

// Needs min_value_ below 1 and max_value_ above it, or a divisor is 0. With 0.5 and 2, a value of
// 1.5 fills the raised image by half, and 0.75 the lowered one.
void BoostBarVisualController::Pose(float value) {
  current_value_ = value;
  raised_image_->SetFillAmount((value - neutral) / (max_value_ - neutral));
  lowered_image_->SetFillAmount((neutral - value) / (neutral - min_value_));
}

// It can go no further.
void BoostBarVisualController::Burst() {
  const bool is_full = current_value_ >= max_value_;
  if (!is_full && current_value_ > min_value_) return;
  const Ref<ParticleSystem>& effect = is_full ? max_vfx_ : min_vfx_;
  effect->Play();
  effect->Emit(vfx_emit_count_);
}

void BoostBarVisualController::TriggerHighlight(bool is_buff) {
  if (!IsActiveAndEnabled()) return;
  // Two flashes at once would both write the colour of the same image.
  highlight_routine_.Stop();
  highlight_routine_ = Routines().Start(ActiveHighlight(is_buff ? buff_highlight_colour_ : nerf_highlight_colour_));
}

Routine BoostBarVisualController::ActiveHighlight(Colour colour) {
  co_await WaitFor(FromSeconds(delay_active_highlight_), ClockKind::Game);
  for (float time = 0; time < highlight_time_; time += static_cast<float>(clock_->FrameSeconds())) {
    active_highlight_->SetColour(colour.WithAlpha(colour.alpha * (1 - time / highlight_time_)));
    co_await NextFrame();
  }
  // The loop ends without having drawn an alpha of 0, so a faint rest would stay.
  active_highlight_->SetColour({1, 1, 1, 0});
}

}  // namespace OrvikGames::Tamsic
