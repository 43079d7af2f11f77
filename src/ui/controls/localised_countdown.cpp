/*
 * Counts down to a deadline by filling the placeholders of a label. SetDeadline stores the
 * deadline and calls Start of TimedText, which, if the object is shown, calls Write at once and
 * again after each pause that Write returns. Show splits a span into numbers, both for the running
 * countdown and for a span that stands still.
 */
#include "ui/controls/localised_countdown.h"

#include <algorithm>

#include "engine/loop/clock.h"
#include "game/state/i_network_time_service.h"

namespace OrvikGames::Tamsic {

void LocalisedCountdown::Describe(Fields<LocalisedCountdown>& fields) {
  fields("convertDaysToHours", &LocalisedCountdown::convert_days_to_hours_);
}

void LocalisedCountdown::SetDeadline(Instant deadline) {
  deadline_ = deadline;
  Start();
}

void LocalisedCountdown::SetDeadline(Instant deadline, bool use_network_time) {
  // Set before the deadline, since that call may run Write at once, which reads it.
  use_network_time_ = use_network_time;
  SetDeadline(deadline);
}

void LocalisedCountdown::SetInitialDeadline(Duration span) {
  if (IsAtRest("Setting initial deadline on '{0}' while its already running!")) Show(span);
}

// With 61.4 s left it shows 1 minute and 1 second, then waits 401 ms.
std::optional<Duration> LocalisedCountdown::Write() {
  const Instant now = use_network_time_ ? network_time_->Date() : clock_->Now();
  const Duration left = std::max(deadline_ - now, Duration(0));
  Show(left);
  if (left == 0s) return std::nullopt;
  // Just after the seconds change: a pause of one second, late by a frame each time, would skip one now and then.
  return left % 1s + 1ms;
}

void LocalisedCountdown::Show(Duration left) {
  // 50 h give 2 days and 2 hours, or 0 days and 50 hours if converted.
  const std::int64_t days = convert_days_to_hours_ ? 0 : left / 24h;
  localisation_->SetLocalisedParams(Target(), {{"Days", ToText(days)},
                                               {"Hours", ToText(left / 1h - days * 24)},
                                               {"Minutes", ToText(left / 1min % 60)},
                                               {"Seconds", ToText(left / 1s % 60)}});
}

}  // namespace OrvikGames::Tamsic
