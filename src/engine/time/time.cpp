#include "engine/time/time.h"

#include <array>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <ctime>
#include <limits>
#include <stdexcept>

namespace OrvikGames::Tamsic {
namespace {

constexpr std::int64_t ticks_per_second = Duration::period::den;

CalendarTime ToCalendar(const std::tm& time, int fraction) {
  return {.year = time.tm_year + 1900,
          .month = time.tm_mon + 1,
          .day = time.tm_mday,
          .hour = time.tm_hour,
          .minute = time.tm_min,
          .second = time.tm_sec,
          .fraction = fraction,
          .weekday = std::chrono::weekday(static_cast<unsigned>(time.tm_wday))};
}

std::tm LocalTime(Instant instant) {
  const std::time_t seconds = instant.UnixSeconds();
  std::tm time{};
  localtime_r(&seconds, &time);
  return time;
}

int Fraction(Instant instant) {
  return static_cast<int>(instant.Ticks() % ticks_per_second);
}

std::string ToText(const CalendarTime& time) {
  std::array<char, 40> buffer;
  int length = std::snprintf(buffer.data(), buffer.size(), "%04d-%02d-%02dT%02d:%02d:%02d", time.year, time.month,
                             time.day, time.hour, time.minute, time.second);
  if (time.fraction != 0) {
    length +=
        std::snprintf(buffer.data() + length, buffer.size() - static_cast<std::size_t>(length), ".%07d", time.fraction);
    while (buffer[static_cast<std::size_t>(length) - 1] == '0') --length;
  }
  return {buffer.data(), static_cast<std::size_t>(length)};
}

// Reads the fixed parts of a date one after the other.
class DateReader {
 public:
  explicit DateReader(std::string_view text) : text_(text), rest_(text) {}

  bool Skip(char c) {
    if (rest_.empty() || rest_.front() != c) return false;
    rest_.remove_prefix(1);
    return true;
  }
  void Expect(char c) {
    if (!Skip(c)) Fail();
  }
  int Number(std::size_t digits, int least, int greatest) {
    int value = 0;
    if (rest_.size() < digits) Fail();
    const char* const end = rest_.data() + digits;
    const auto result = std::from_chars(rest_.data(), end, value);
    if (result.ptr != end || result.ec != std::errc() || value < least || value > greatest) Fail();
    rest_.remove_prefix(digits);
    return value;
  }
  // Digits beyond the seventh are dropped.
  int FractionDigits() {
    int value = 0;
    int digits = 0;
    for (; !rest_.empty() && rest_.front() >= '0' && rest_.front() <= '9'; rest_.remove_prefix(1), ++digits) {
      if (digits < 7) value = value * 10 + (rest_.front() - '0');
    }
    if (digits == 0) Fail();
    for (; digits < 7; ++digits) value *= 10;
    return value;
  }
  bool AtEnd() const { return rest_.empty(); }
  [[noreturn]] void Fail() const { throw std::invalid_argument("Not a date and time: '" + std::string(text_) + "'"); }

 private:
  std::string_view text_;
  std::string_view rest_;
};

}  // namespace

Duration FromSeconds(double seconds) {
  const double ticks = std::nearbyint(seconds * static_cast<double>(ticks_per_second));
  if (std::isnan(ticks)) return Duration(0);
  // The greatest 64-bit number is no double; the next one above it is.
  if (ticks >= -static_cast<double>(std::numeric_limits<std::int64_t>::min())) return Duration::max();
  if (ticks <= static_cast<double>(std::numeric_limits<std::int64_t>::min())) return Duration::min();
  return Duration(static_cast<std::int64_t>(ticks));
}

CalendarTime Instant::Utc() const {
  const std::time_t seconds = UnixSeconds();
  std::tm time{};
  gmtime_r(&seconds, &time);
  return ToCalendar(time, Fraction(*this));
}

CalendarTime Instant::Local() const {
  return ToCalendar(LocalTime(*this), Fraction(*this));
}

std::string Instant::ToUtcText() const {
  return ToText(Utc()) + 'Z';
}

std::string Instant::ToLocalText() const {
  const std::tm time = LocalTime(*this);
  const long minutes = std::labs(time.tm_gmtoff) / 60;
  std::array<char, 48> offset;
  std::snprintf(offset.data(), offset.size(), "%c%02ld:%02ld", time.tm_gmtoff < 0 ? '-' : '+', minutes / 60,
                minutes % 60);
  return ToText(ToCalendar(time, Fraction(*this))) + offset.data();
}

Instant Instant::Parse(std::string_view text) {
  DateReader reader(text);
  std::tm time{};
  time.tm_year = reader.Number(4, 1, 9999) - 1900;
  reader.Expect('-');
  time.tm_mon = reader.Number(2, 1, 12) - 1;
  reader.Expect('-');
  time.tm_mday = reader.Number(2, 1, 31);
  const std::chrono::year_month_day date(std::chrono::year(time.tm_year + 1900),
                                         std::chrono::month(static_cast<unsigned>(time.tm_mon + 1)),
                                         std::chrono::day(static_cast<unsigned>(time.tm_mday)));
  if (!date.ok()) reader.Fail();
  int fraction = 0;
  if (reader.Skip('T') || reader.Skip(' ')) {
    time.tm_hour = reader.Number(2, 0, 23);
    reader.Expect(':');
    time.tm_min = reader.Number(2, 0, 59);
    reader.Expect(':');
    time.tm_sec = reader.Number(2, 0, 59);
    if (reader.Skip('.')) fraction = reader.FractionDigits();
  }

  std::int64_t seconds = 0;
  if (reader.AtEnd()) {
    time.tm_isdst = -1;
    seconds = std::mktime(&time);
  } else {
    seconds = timegm(&time);
    if (!reader.Skip('Z')) {
      const int sign = reader.Skip('-') ? -1 : 1;
      if (sign > 0) reader.Expect('+');
      const int hours = reader.Number(2, 0, 14);
      reader.Expect(':');
      seconds -= sign * (hours * 3600 + reader.Number(2, 0, 59) * 60);
    }
    if (!reader.AtEnd()) reader.Fail();
  }
  return Instant::FromUnixSeconds(seconds) + Duration(fraction);
}

Instant SystemTime::Now() const {
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  return Instant::FromUnixSeconds(0) + std::chrono::duration_cast<Duration>(now);
}

Duration SystemTime::Elapsed() const {
  return std::chrono::duration_cast<Duration>(std::chrono::steady_clock::now().time_since_epoch());
}

}  // namespace OrvikGames::Tamsic
