#pragma once

#include <chrono>
#include <compare>
#include <cstdint>
#include <ratio>
#include <string>
#include <string_view>

namespace OrvikGames::Tamsic {

using namespace std::chrono_literals;

// A span of time in steps of 100 ns: enough for 29,000 years either way.
using Duration = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;

inline double Seconds(Duration duration) {
  return std::chrono::duration<double>(duration).count();
}
// The nearest step; what lies beyond the range becomes the greatest or least span, and NaN becomes 0.
Duration FromSeconds(double seconds);

// A calendar date with a time of day, as one reads it off a clock on the wall somewhere.
struct CalendarTime {
  int year = 1, month = 1, day = 1;
  int hour = 0, minute = 0, second = 0;
  int fraction = 0;  // in steps of 100 ns
  std::chrono::weekday weekday;
};

// A moment, the same for everybody. It becomes a local date only for display. The least and the greatest instant stand
// for "never yet" and "never"; sums that would leave the range stop there.
class Instant {
 public:
  // The least instant, midnight of 1 January of the year 1.
  constexpr Instant() = default;
  static constexpr Instant FromTicks(std::int64_t ticks) {
    return Instant(ticks < 0 ? 0 : ticks > last ? last : ticks);
  }
  static constexpr Instant Least() { return {}; }
  static constexpr Instant Greatest() { return Instant(last); }
  static constexpr Instant FromUnixSeconds(std::int64_t seconds) {
    return Instant(unix_epoch) + std::chrono::seconds(seconds);
  }

  // Steps of 100 ns since the least instant.
  constexpr std::int64_t Ticks() const { return ticks_; }
  constexpr std::int64_t UnixSeconds() const {
    return (ticks_ - unix_epoch) / ticks_per_second - ((ticks_ - unix_epoch) % ticks_per_second < 0);
  }

  CalendarTime Utc() const;
  CalendarTime Local() const;

  // "2026-03-01T12:00:00.5Z" and "2026-03-01T13:00:00.5+01:00": the same moment in the two forms that files and servers
  // use.
  std::string ToUtcText() const;
  std::string ToLocalText() const;
  // Reads either form; a text without an offset is local time. Throws std::invalid_argument.
  static Instant Parse(std::string_view text);

  constexpr auto operator<=>(const Instant&) const = default;

  template <class Rep, class Period>
  friend constexpr Instant operator+(Instant instant, std::chrono::duration<Rep, Period> span) {
    return instant.Moved(Steps(span));
  }
  template <class Rep, class Period>
  friend constexpr Instant operator-(Instant instant, std::chrono::duration<Rep, Period> span) {
    return instant.Moved(-Steps(span));
  }
  friend constexpr Duration operator-(Instant left, Instant right) { return Duration(left.ticks_ - right.ticks_); }

 private:
  static constexpr std::int64_t ticks_per_second = Duration::period::den;
  static constexpr std::int64_t unix_epoch = 62'135'596'800 * ticks_per_second;
  static constexpr std::int64_t last = 3'155'378'975'999'999'999;  // the last step of the year 9999

  // A span that leads out of the range from everywhere is cut short first: hours::max() has more steps than fit.
  template <class Rep, class Period>
  static constexpr std::int64_t Steps(std::chrono::duration<Rep, Period> span) {
    constexpr double beyond = 4e18;  // well outside the range, yet within 64 bits
    const double rough = std::chrono::duration<double, Duration::period>(span).count();
    if (rough > beyond) return last;
    if (rough < -beyond) return -last;
    return std::chrono::duration_cast<Duration>(span).count();
  }

  constexpr explicit Instant(std::int64_t ticks) : ticks_(ticks) {}
  constexpr Instant Moved(std::int64_t by) const {
    return Instant(by > last - ticks_ ? last : by < -ticks_ ? 0 : ticks_ + by);
  }

  std::int64_t ticks_ = 0;
};

// Where time comes from. Any thread may ask.
class ITimeSource {
 public:
  virtual ~ITimeSource() = default;
  virtual Instant Now() const = 0;
  // Steady time since some start; setting the wall clock does not move it.
  virtual Duration Elapsed() const = 0;
};

class SystemTime final : public ITimeSource {
 public:
  Instant Now() const override;
  Duration Elapsed() const override;
};

}  // namespace OrvikGames::Tamsic
