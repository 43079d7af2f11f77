/*
 * Turns the span between now and a timestamp into the key and numbers of a localised text. Write
 * measures the span, LocTimestampForTimeSpan picks the units for it, and Show hands both to the
 * localisation. The pause that Write returns makes TimedText call it again; an empty one ends the
 * updates.
 */
#include "ui/controls/localised_timestamp.h"

#include <algorithm>

#include "engine/loop/clock.h"

namespace OrvikGames::Tamsic {
namespace {

// A pause may be as long as an hour, and meanwhile the player may set his clock, or the device sleep.
constexpr Duration longest_pause = 10s;

}  // namespace

struct LocalisedTimestamp::Unit {
  std::string_view name;
  std::int64_t seconds;
  // A pointer to a member, so that one static table serves every instance.
  std::string LocalisedTimestamp::*loc_key;
};

void Describe(EnumNames<TimestampType>& names) {
  names(TimestampType::Future, "Future")(TimestampType::Past, "Past");
}

void LocalisedTimestamp::Describe(Fields<LocalisedTimestamp>& fields) {
  using Self = LocalisedTimestamp;
  fields("type", &Self::type_)("nowThreshold", &Self::now_threshold_)("maxDigits", &Self::max_digits_);
  fields("yearsLocKey", &Self::years_loc_key_)("monthsLocKey", &Self::months_loc_key_);
  fields("weeksLocKey", &Self::weeks_loc_key_)("daysLocKey", &Self::days_loc_key_);
  fields("hoursLocKey", &Self::hours_loc_key_)("minutesLocKey", &Self::minutes_loc_key_);
  fields("secondsLocKey", &Self::seconds_loc_key_)("nowLocKey", &Self::now_loc_key_);
}

void LocalisedTimestamp::SetTimestamp(Instant timestamp) {
  timestamp_ = timestamp;
  Start();
}

void LocalisedTimestamp::SetInitialTimestamp(Duration span) {
  if (IsAtRest("Setting initial timestamp on '{0}' while its already running!")) Show(LocTimestampForTimeSpan(span));
}

std::optional<Duration> LocalisedTimestamp::Write() {
  const Instant now = clock_->Now();
  // Without a timestamp the span is zero: the now text appears and no further tick is set.
  const Duration span = !timestamp_                      ? Duration(0)
                        : type_ == TimestampType::Future ? *timestamp_ - now
                                                         : now - *timestamp_;
  if (span <= 0s) {
    Show({{}, now_loc_key_});
    return std::nullopt;
  }
  const LocTimestamp timestamp = LocTimestampForTimeSpan(span);
  Show(timestamp);
  return std::min<Duration>(timestamp.wait_seconds * 1s, longest_pause);
}

// For Past, with all keys set and max_digits_ at 2, 93,784 s give Days 1 and Hours 2, zeros for
// the rest, and the key for days. The 184 s left over make the wait 3,600 - 184 = 3,416 s, when
// the hours turn to 3. For Future it is 185 s, when they fall to 1.
auto LocalisedTimestamp::LocTimestampForTimeSpan(Duration span) const -> LocTimestamp {
  using Self = LocalisedTimestamp;
  // Largest first, as each unit divides what the larger ones have left.
  static constexpr Unit units[] = {
      {"Years", 31'536'000, &Self::years_loc_key_}, {"Months", 2'592'000, &Self::months_loc_key_},
      {"Weeks", 604'800, &Self::weeks_loc_key_},    {"Days", 86'400, &Self::days_loc_key_},
      {"Hours", 3'600, &Self::hours_loc_key_},      {"Minutes", 60, &Self::minutes_loc_key_},
      {"Seconds", 1, &Self::seconds_loc_key_}};
  const std::int64_t total = span / 1s;
  std::int64_t remaining = total;
  int digits = max_digits_;
  LocTimestamp result;
  for (const auto& [name, size, loc_key] : units) {
    // With now_threshold_ at 30, a span of 20 s finds no unit and gets the now text.
    const std::int64_t threshold = size == 1 ? now_threshold_ : size;
    const bool is_used = total >= 1 && total >= threshold && !(this->*loc_key).empty() && digits > 0;
    result.params[name] = ToText(is_used ? remaining / size : 0);
    if (!is_used) continue;
    if (result.loc_key.empty()) result.loc_key = this->*loc_key;
    remaining %= size;
    // Until the last number that is shown changes.
    if (--digits == 0) {
      result.wait_seconds = static_cast<int>(type_ == TimestampType::Past ? size - remaining : remaining + 1);
    }
  }
  // The now text holds for one second only, as a growing span may soon reach a unit.
  return result.loc_key.empty() ? LocTimestamp{{}, now_loc_key_, 1} : result;
}

void LocalisedTimestamp::Show(const LocTimestamp& timestamp) {
  localisation_->SetLocalisedText(Target(), timestamp.loc_key, timestamp.params);
}

}  // namespace OrvikGames::Tamsic
