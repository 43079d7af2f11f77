/*
 * Writes a number, or a reached amount with its total and a bar, and can count from the old number
 * to the new one. SetProgress with data publishes a target, Show decides between counting and
 * writing at once, and Count writes a value in between per frame through the other SetProgress.
 * The last target is kept as the start of the next count and for writing anew in another language.
 */
#include "ui/controls/countup_text.h"

#include <cmath>
#include <cstdlib>

#include "engine/localisation/text_tables.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/whole_numbers.h"
#include "engine/ui/text.h"
#include "ui/controls/progress_bar.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<CountupType>& names) {
  names(CountupType::OnlyDown, "OnlyDown")(CountupType::OnlyUp, "OnlyUp")(CountupType::Either, "Either");
}

void CountupText::Describe(Fields<CountupText>& fields) {
  using Self = CountupText;
  fields("text", &Self::text_)("progressBar", &Self::progress_bar_)("countupType", &Self::countup_type_);
  fields("countPerSecond", &Self::count_per_second_)("maxCountTime", &Self::max_count_time_);
  fields("useTimeCurve", &Self::use_time_curve_)("timeCurve", &Self::time_curve_);
}

void CountupText::Declare(ComponentRules& rules) {
  rules.OnlyOne<CountupText>();
}

float CountupText::SetProgress(const CountupProgressData& data) {
  progress_.Set(data);
  // The time that Show has worked out for these data, or 0 if the number was written without
  // counting. It relies on the subscription made in OnStart.
  return countup_time_;
}

void CountupText::SetProgress(int progress, std::optional<int> total) {
  Text* const text = text_ ? text_.Get() : Object().GetComponent<Text>();
  if (!total) return Ref(text)->SetText(texts_->Amount(progress));
  // A progress of 12 with a total of 10 is written as 10 of 10 and fills the bar; a total of 0
  // leaves the bar empty instead of dividing by it.
  const int reached = Clamp(progress, 0, *total);
  Ref(text)->SetText(Format("{0}/{1}", texts_->Amount(reached), texts_->Amount(*total)));
  progress_bar_->SetProgress(*total > 0 ? static_cast<float>(reached) / static_cast<float>(*total) : 0);
}

void CountupText::OnStart() {
  const auto show = [this](const std::optional<CountupProgressData>& data) {
    if (data) Show(*data);
  };
  progress_.Subscribe(show).AddTo(Lifetime());
  const auto write_anew = [this] {
    // Writes the final target. A count that is still running writes over it in its next step.
    if (current_data_) SetProgress(current_data_->progress, current_data_->total);
  };
  Lifetime().Add(texts_->OnLanguageChanged(write_anew));
}

void CountupText::Show(const CountupProgressData& data) {
  const auto previous = std::exchange(current_data_, data);
  countup_time_ = 0;
  // The old count has to stop first, or its next step would overwrite the new number.
  count_.Clear();
  // The first data have no predecessor and are written at once. A count that is interrupted on its
  // way from 0 to 100 is followed by one that starts at 100, the previous target.
  if (previous && MayCount(*previous, data)) return Count(previous->progress, data);
  SetProgress(data.progress, data.total);
}

bool CountupText::MayCount(const CountupProgressData& from, const CountupProgressData& to) const {
  const bool is_allowed =
      countup_type_ == CountupType::Either || (countup_type_ == CountupType::OnlyUp) == (to.progress > from.progress);
  return is_allowed && !to.instant && from.total == to.total && from.progress != to.progress;
}

void CountupText::Count(int from, const CountupProgressData& to) {
  const double way = static_cast<double>(to.progress) - from;
  // A way of 200 at 50 per second takes 4 seconds, but only 2 if that is the maximum.
  countup_time_ = std::min(static_cast<float>(std::abs(way)) / count_per_second_, max_count_time_);
  const auto step = [this, from, to, way, seconds = 0.]() mutable {
    seconds += clock_->FrameSeconds();
    const bool is_done = seconds >= countup_time_;
    // The last step takes 1 directly, which also avoids dividing by a time of 0.
    float share = is_done ? 1 : static_cast<float>(seconds / countup_time_);
    // The curve shapes the last step too, so it must end at 1 for the count to land on its target.
    if (use_time_curve_ && !time_curve_.keys.IsEmpty()) share = Clamp(time_curve_.At(share), 0, 1);
    // The way is negative when counting down. From 10 with a way of 5, a share of 0.5 gives 12.5,
    // which is rounded to 12.
    SetProgress(ToInt(RoundToEven(from + share * way)), to.total);
    // Stands last because it drops the subscription that this step belongs to.
    if (is_done) count_.Clear();
  };
  count_.SubscribeTo(EveryFrame(), step);
}

}  // namespace OrvikGames::Tamsic
