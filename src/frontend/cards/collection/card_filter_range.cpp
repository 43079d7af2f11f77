/*
 * Ties a slider with two handles to a ValueRange and shows both of its values as numbers. SetRange
 * puts a range in and Range reads it back.
 */
#include "card_filter_range.h"

#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void CardFilterRange::Describe(Fields<CardFilterRange>& fields) {
  using Self = CardFilterRange;
  fields("increment", &Self::increment_)("slider", &Self::slider_);
  fields("lowValue", &Self::low_value_)("highValue", &Self::high_value_);
}

void CardFilterRange::OnStart() {
  slider_->Changed().Subscribe([this] { ShowValues(); }).AddTo(Lifetime());
  ShowValues();
}

// Each value is held within what the others allow, so they come from the outside in.
void CardFilterRange::SetRange(const ValueRange& range, int max) {
  slider_->SetMaximum(static_cast<float>(max));
  slider_->SetIncrement(increment_);
  // Makes room for the new upper value: going from 20–30 to 5–10, an upper value of 10 would be
  // stopped by the old lower one of 20.
  slider_->SetLow(slider_->Minimum());
  slider_->SetHigh(static_cast<float>(range.max));
  slider_->SetLow(static_cast<float>(range.min));
}

ValueRange CardFilterRange::Range() const {
  const float high = slider_->High();
  // With a maximum of 40, a handle at 40 gives unset_max and one at 35 gives 35.
  return {.min = static_cast<int>(slider_->Low()),
          .max = high >= slider_->Maximum() ? ValueRange::unset_max : static_cast<int>(high)};
}

void CardFilterRange::ShowValues() {
  low_value_->SetAmount(static_cast<int>(slider_->Low()));
  high_value_->SetAmount(static_cast<int>(slider_->High()));
}

}  // namespace OrvikGames::Tamsic
