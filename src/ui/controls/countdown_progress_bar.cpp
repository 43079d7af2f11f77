/*
 * Fills or drains a bar while a deadline draws near. SetDeadline stores the values and restarts an
 * active bar through OnEnable, which has Update run in every frame. Update works out visibility
 * and fill from the seconds left, by the network's time or the local clock.
 */
#include "ui/controls/countdown_progress_bar.h"

#include "engine/animation/animation.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/text/whole_numbers.h"
#include "engine/ui/image.h"
#include "game/state/i_network_time_service.h"

namespace OrvikGames::Tamsic {

void CountdownProgressBar::Describe(Fields<CountdownProgressBar>& fields) {
  using Self = CountdownProgressBar;
  fields("barImage", &Self::bar_image_)("countUp", &Self::count_up_);
  fields("countFromShowAfterTime", &Self::count_from_show_after_time_);
  fields("animationComponent", &Self::animation_component_);
  fields("showAnimation", &Self::show_animation_)("hideAnimation", &Self::hide_animation_);
}

void CountdownProgressBar::SetDeadline(Instant deadline, int duration, std::optional<int> show_after,
                                       bool use_network_time) {
  deadline_ = deadline;
  duration_ = duration;
  show_after_ = show_after;
  use_network_time_ = use_network_time;
  // An inactive bar only keeps the values, and takes them up when it is enabled.
  if (IsActiveAndEnabled()) OnEnable();
}

void CountdownProgressBar::OnEnable() {
  frames_.Clear();
  Update();
  // The Update before this has already hidden a bar whose deadline is past, so no frames are
  // needed for it.
  if (SecondsLeft() > 0) frames_.SubscribeTo(EveryFrame(), [this] { Update(); });
}

// It may be hidden in the middle of a clip, so it appears anew when it is shown again.
void CountdownProgressBar::OnDisable() {
  frames_.Clear();
  if (std::exchange(is_visible_, false) && hide_animation_) {
    // Sampling the end of the clip puts on the hidden look at once, without playing it.
    animation_component_->Sample(*hide_animation_, hide_animation_->length);
  }
}

void CountdownProgressBar::Update() {
  const double left = SecondsLeft();
  // With a duration of 60 and `show_after_` of 10, the bar appears when fewer than 50 seconds are
  // left.
  SetVisible(left > 0 && (!show_after_ || left < duration_ - *show_after_));
  // In that example the span is 50 when counting from the appearance, so the bar starts full and
  // 25 seconds left give 0.5. Otherwise the span stays 60. A span of zero or less gives a share of
  // 0 and avoids the division.
  const int span = duration_ - (count_from_show_after_time_ ? show_after_.value_or(0) : 0);
  const auto share = static_cast<float>(span > 0 ? Clamp(left / span, 0, 1) : 0);
  bar_image_->SetFillAmount(count_up_ ? 1 - share : share);
}

void CountdownProgressBar::SetVisible(bool visible) {
  // Update calls this in every frame, so an unchanged state must not start the clip again.
  if (std::exchange(is_visible_, visible) == visible) return;
  if (const auto& clip = visible ? show_animation_ : hide_animation_) animation_component_->PlayClip(clip);
}

double CountdownProgressBar::SecondsLeft() const {
  return Seconds(deadline_ - (use_network_time_ ? network_time_->Date() : clock_->Now()));
}

}  // namespace OrvikGames::Tamsic
